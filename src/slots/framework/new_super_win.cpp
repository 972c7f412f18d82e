/*
 * Shows a big or mega win as one tween sequence: a sound, bursts of prizes and an amount that
 * counts up. The caller sets currency and win first, then starts a render, which returns the times
 * for the win meter. The end of the sequence destroys the window, whether it was reached by
 * waiting or by the skip button.
 */
#include "slots/framework/new_super_win.h"

#include <cmath>

#include "core/audio_manager.h"
#include "core/layer_sorter.h"
#include "core/running_number.h"
#include "core/utils.h"

namespace tidewheel::slots {
namespace {

constexpr float introduction = 2.5f, beforeMeter = 4.5f, beforeAmount = 1;  // seconds

}  // namespace

void NewSuperWin::Created() {
  core::Utils::LayerSorter().Push(GetObject());
  core::Utils::AudioManager().FireCustomEvent("bgm_fade_out");
  _skip->Clicked().Subscribe([this] { _renderTween.Complete(); }).EndWith(*this);
}

// The window may go before its sequence has ended. Killing that keeps later steps from touching
// what is gone, and the music that Created faded out comes back on this way too.
void NewSuperWin::Destroyed() {
  _renderTween.Kill();
  for (const std::string& each : _sounds) core::Utils::AudioManager().StopPlay(each);
  core::Utils::LayerSorter().Remove(GetObject());
  core::Utils::AudioManager().FireCustomEvent("bgm_fade_in");
}

void NewSuperWin::SetCurrencyType(net::CurrencyType currencyType) {
  const Sprite& prize = currencyType == net::CurrencyType::Chip  ? _chip
                        : currencyType == net::CurrencyType::Gem ? _gem
                                                                 : _coin;
  for (Image* each : _throwingEffect->GetAllInChildren<Image>(true)) each->SetSprite(prize);
}

NewSuperWin::SuperWinInfo NewSuperWin::Render(const std::string& kind, float base, float ratio) {
  // The time grows with the logarithm of the ratio. A big win of 30 bets with base 1.28 gives
  // log(30) / log(1.28) = 13.8 intervals of 1.5 s, about 20.7 s, and 13 whole bursts. A ratio
  // below the base gives no burst.
  float duration = std::log(ratio) / std::log(base) * _interval;
  auto bursts = static_cast<int>(duration / _interval);
  _winAnimator->SetTrigger(kind);
  _renderTween = MakeSequence().Wait(introduction).Append([kind] {
    core::Utils::AudioManager().PlaySound(kind + "_win");
  });
  // The effect throws while it is shown, so hiding and showing it starts a new burst.
  auto restart = [effect = _throwingEffect] {
    if (!effect) return;
    effect->SetActive(false);
    effect->SetActive(true);
  };
  for (int i = 0; i < bursts; ++i) _renderTween.Append(restart).Wait(_interval);
  // The count starts at 1 s, beside the appended steps, and lasts as long as the whole bursts: 13
  // of them make 19.5 s.
  _renderTween.Insert(beforeAmount,
                      core::TwThousandNumber(_amount, _win, static_cast<float>(bursts) * _interval, 0));
  _renderTween.OnComplete({*this, [this] { GetObject().Destroy(); }});
  return {beforeMeter, duration};
}

void NewSuperWinDemo::Show(NewSuperWin::SuperWinInfo (NewSuperWin::*render)(float), float ratio) {
  constexpr float bet = 10'000;
  NewSuperWin& window = World::Get().Copy(*show);
  window.SetWin(static_cast<int64_t>(ratio * bet));
  auto [delay, duration] = (window.*render)(ratio);
  LogInfo("NewSuperWinDemo", "{}",
          Json::Object({{"RunLastWinDelay", delay}, {"RunLastWinDuration", duration}}).Write());
}

Task<> SuperWinRendererDefault::Render(int64_t win, NewSuperWin::SuperWinInfo (NewSuperWin::*show)(float)) {
  return _objects.ShowTaskAsync<NewSuperWin>(
      "NewSuperWin", net::SystemStatus::Type::All, [=, this](NewSuperWin& window) {
        window.SetCurrencyType(_bet.BetType());
        window.SetWin(win);
        // Both are made floats before the division, so that 25,000 at a bet of 10,000 gives 2.5
        // and not 2.
        auto info = (window.*show)(static_cast<float>(win) / static_cast<float>(_bet.Bet()));
        _game.RunWinTo(_game.PendingWin(), 0, info.RunLastWinDelay + info.RunLastWinDuration);
      });
}

}  // namespace tidewheel::slots
