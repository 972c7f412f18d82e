/*
 * Runs a win show from the creation of its window to its end. Celebrate sets prize and win, then
 * starts the kind, whose tween destroys the object when it completes; skipping completes that same
 * tween. The layer and the music taken in Created are given back in Destroyed.
 */
#include "slots/framework/wins/super_win_show.h"

#include <cmath>

#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::slots {

void SuperWinShow::Created() {
  core::Utils::LayerSorter().Push(GetObject());
  core::Utils::AudioManager().FireCustomEvent("bgm_fade_out");
  _skip->Clicked().Subscribe([this] { _renderTween.Complete(); }).EndWith(*this);
}

void SuperWinShow::Destroyed() {
  _renderTween.Kill();
  for (const std::string& each : _sounds) core::Utils::AudioManager().StopPlay(each);
  core::Utils::LayerSorter().Remove(GetObject());
  core::Utils::AudioManager().FireCustomEvent("bgm_fade_in");
}

void SuperWinShow::SetCurrencyType(net::CurrencyType currencyType) {
  SetPrize(currencyType == net::CurrencyType::Chip  ? _chip
           : currencyType == net::CurrencyType::Gem ? _gem
                                                    : _coin,
           currencyType);
}

void SuperWinShow::Celebrate(Kind kind, int64_t win, const BetManager& bet, GameDataSource& game) {
  SetCurrencyType(bet.BetType());
  SetWin(win);
  auto [delay, duration] = (this->*kind)(static_cast<float>(win) / static_cast<float>(bet.Bet()));
  // The meter doesn't wait out the delay; it is added to the running time.
  game.RunWinTo(game.PendingWin(), 0, delay + duration);
}

SuperWinShow::SuperWinInfo SuperWinShow::Render(const std::string& kind, float base, float ratio) {
  constexpr float beforeMeter = 4.5f;
  // The logarithm of the ratio to this base, in intervals: a ratio of 30 at base 1.28 is about
  // 13.8 of them, or 20.7 s at 1.5 s each.
  const float duration = std::log(ratio) / std::log(base) * _interval;
  _renderTween = RenderAnimation(kind, duration).OnComplete({*this, [this] { GetObject().Destroy(); }});
  return {beforeMeter, duration};
}

}  // namespace tidewheel::slots
