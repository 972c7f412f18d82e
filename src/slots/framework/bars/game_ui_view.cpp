/*
 * Fills a game's scene with the bars that fit it. Each value of the landscape stream runs Show,
 * which picks one of four groups by orientation and currency and swaps both bars.
 */
#include "slots/framework/bars/game_ui_view.h"

#include "core/screen/screen_manager.h"
#include "core/utils.h"

namespace tidewheel::slots {

void GameUiView::Created() {
  core::Utils::ScreenManager()
      .IsLandscape()
      .Subscribe([this](bool isLandscape) { Show(isLandscape); })
      .EndWith(*this);
}

void GameUiView::Show(bool isLandscape) {
  net::CurrencyType bet = _gameInfo->BetType();
  bool isVip = bet == net::CurrencyType::Chip || bet == net::CurrencyType::Gem;
  const UiGroup& group = isLandscape ? (isVip ? landscapeVip : landscape) : isVip ? portraitVip : portrait;
  // The old bar goes even when the new group has none in that place.
  auto replace = [this](Ref<Object>& shown, const Ref<Object>& original) {
    if (shown) shown->Destroy();
    shown = original ? &_factory->Create(*original, &GetObject()) : nullptr;
  };
  replace(_group.bottom, group.bottom);
  replace(_group.top, group.top);
}

}  // namespace tidewheel::slots
