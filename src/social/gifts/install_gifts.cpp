/*
 * Binds the gift services to the game's container and registers the components that templates and
 * scenes use.
 */
#include "social/gifts/install_gifts.h"

#include "engine/object/scene_reader.h"
#include "social/gifts/gift_effects.h"
#include "social/gifts/player_pop_up.h"
#include "social/gifts/received_gifts_panel.h"

namespace tidewheel::social {

void InstallGifts(Container& game) {
  // Made at the start, because its constructor registers the handlers that take in the server's
  // gift events.
  game.Bind<GiftManager>().AtStart();
  game.Bind<GiftWindows>();
}

void AddGiftTypes(Types& types) {
  types.Add<GiftAmountView, GiftGivingEntrance, GiftListWindow, GiftTileView, GiftView, PlayerPopUpPanel,
            PlayerPopUpWidget, ReceivedGiftsListComponent, ReceivedGiftsPanel, SendGiftDetailWindow>();
  // GiftRenderer itself is abstract, so its two subclasses stand here.
  types.Add<GiftEffectSetting, GiftGivingEffectRenderer, LobbyGiftGivingEffectRenderer, ScreenEffect>();
}

}  // namespace tidewheel::social
