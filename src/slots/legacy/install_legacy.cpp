/*
 * Connects the older kind of slot game to the container and to the scenes. InstallLegacy binds
 * what belongs to the game's container, while AdaptLegacyGameInstaller, a component that a scene
 * can hold, binds the rest in the scene's container. AddLegacyTypes makes that installer and the
 * other components known by type.
 */
#include "slots/legacy/install_legacy.h"

#include "engine/inject/container.h"
#include "engine/object/context.h"
#include "engine/object/scene_reader.h"
#include "engine/object/world.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/framework/install_slots.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/machine/bonus_reels.h"
#include "slots/legacy/machine/classic_slots.h"
#include "slots/legacy/machine/suspense_slots.h"
#include "slots/legacy/machine/win_parts.h"
#include "slots/legacy/machine/win_stage.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/legacy/scenery/scene_effects.h"
#include "slots/legacy/scenery/small_behaviours.h"
#include "slots/legacy/scenery/title_indicators.h"
#include "slots/legacy/widget_locator.h"
#include "slots/reels/board.h"

namespace tidewheel::legacy {
namespace {

// Binds all that a slot game needs, on a root of its scene. What a title binds, such as its
// AdaptLegacySlotGame, takes the place of what is here.
class AdaptLegacyGameInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override {
    shell::InstallGameSession(scene);
    // Makes the adapter on a new object under the installer's own. It captures this, so the
    // installer must still exist whenever the container calls it.
    auto makeAdapter = [this](Container&) {
      return &World::Get().Make("AdaptLegacySlotGame", &GetObject()).Add<AdaptLegacySlotGame>();
    };
    // IfMissing leaves a binding that a title has already made as it is.
    scene.BindFrom<slots::ISlotsGame>(makeAdapter).IfMissing();
    scene.Bind<BonusGames>();
    scene.Bind<WidgetLocator>();
    scene.Bind<CommonView>();
    // Hands out the container's own CommonView, so both types lead to one view. A title that binds
    // another ICommonView replaces only the interface; CommonView itself stays bound.
    scene.BindFrom<slots::ICommonView>([](Container& found) { return &found.Get<CommonView>(); }).IfMissing();
    // Each factory is bound with the path of what it makes. The one for the end serves free spins
    // and bonus games alike.
    slots::BindFactory<slots::FreeSpinBeginCommonUI::Factory>(scene, freeSpinBegin);
    slots::BindFactory<slots::FreeSpinOrBonusGameEndCommonUI::Factory>(scene, freeSpinOrBonusGameEnd);
    slots::BindFactory<slots::BonusGameCommonUI::Factory>(scene, bonusGame);
    slots::InstallSlotsGame(scene);
  }

 private:
  // Defaults: as described members, they can be set for each installer.
  std::string freeSpinBegin = "slots/free_spin_begin_emblem",
              freeSpinOrBonusGameEnd = "slots/free_spin_end_emblem", bonusGame = "slots/bonus_game";

  BOOST_DESCRIBE_CLASS(AdaptLegacyGameInstaller, (Component), (), (),
                       (freeSpinBegin, freeSpinOrBonusGameEnd, bonusGame))
};

}  // namespace

void InstallLegacy(Container& game) {
  // Bound under both types: ResetFreeModeEffect asks for the record by its class, other code can
  // ask for the interface.
  game.Bind<GameSessionRecord>().As<shell::IGameSessionRecord>();
  game.Bind<FreeSpinIndicator>();
}

// The installer is in this file's unnamed namespace, so it can be registered only here. The looks
// of symbols have their own list in AddEffectTypes.
void AddLegacyTypes(Types& types) {
  types.Add<AdaptLegacyGameInstaller, AdaptLegacySlotGame, AwardCaculator, BonusExistsSlots, BonusReels,
            CamShakeEffect, CellEffect, ChangeReelMaskHeightEffect, ClassicSlots, ClassicSuperWildSlots,
            CollectionIndicator, CountDownClock, DelayActive, DisableWhileSpinning, FourSetsSlots,
            FreeSpinIndicatorView, GameSoundEvent, LightningEffect, LittleAnimation, MachineController,
            MagicReelBoostNotify, Reel, ReelBlink, ReelLocker, RoundIndicator, ShakeCamera, Slots,
            SuspenseSlots, SwitchAnimation, Symbol, SymbolChangeByBoost, SymbolPool, TDCoin,
            WildCollectTrigger, WinLines, WinStage, slots::Board>();
}

}  // namespace tidewheel::legacy
