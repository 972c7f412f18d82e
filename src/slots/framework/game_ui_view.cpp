/*
 * Makes a game's bottom and top bars under this object, from the group for the screen's
 * orientation and for the bet's currency, where chips and gems take the VIP one.
 */
#include "slots/framework/game_ui_view.h"

#include "core/screen_manager.h"
#include "core/utils.h"

namespace tidewheel::slots {

void GameUiView::Created() {
  net::CurrencyType bet = _gameInfo->BetType();
  bool isVip = bet == net::CurrencyType::Chip || bet == net::CurrencyType::Gem;
  const UiGroup& group = core::Utils::ScreenManager().IsPortrait() ? isVip ? portraitVip : portrait
                         : isVip                                   ? landscapeVip
                                                                   : landscape;
  // A group may lack either bar, and then none is made for it.
  if (group.bottom) _group.bottom = &_factory->Create(*group.bottom, &GetObject());
  if (group.top) _group.top = &_factory->Create(*group.top, &GetObject());
}

}  // namespace tidewheel::slots
