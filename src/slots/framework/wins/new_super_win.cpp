/*
 * Builds the tween of the default win show and opens its window. The renderer has the factory make
 * a window and lets it celebrate, which sets prize and win before RenderAnimation reads the win.
 * The demo copies its template instead and sets only the win, then logs the times it gets back.
 */
#include "slots/framework/wins/new_super_win.h"

#include "core/scene/running_number.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::slots {
namespace {

constexpr float introduction = 2.5f, beforeAmount = 1;  // seconds

}  // namespace

void NewSuperWin::SetPrize(const Sprite& prize, net::CurrencyType) {
  for (Image* each : _throwingEffect->GetAllInChildren<Image>(true)) each->SetSprite(prize);
}

TweenSequence NewSuperWin::RenderAnimation(const std::string& kind, float duration) {
  // Whole bursts only: 10 s at an interval of 1.5 s give 6, so the amount below counts for 9 s.
  auto bursts = static_cast<int>(duration / _interval);
  _winAnimator->SetTrigger(kind);
  TweenSequence show = MakeSequence().Wait(introduction).Append([kind] {
    core::Utils::AudioManager().PlaySound(kind + "_win");
  });
  auto restart = [effect = _throwingEffect] {
    if (!effect) return;
    effect->SetActive(false);
    effect->SetActive(true);
  };
  for (int i = 0; i < bursts; ++i) show.Append(restart).Wait(_interval);
  // Inserted at a time of its own, not appended: the count begins at 1 s, while the introduction
  // lasts until 2.5 s.
  return show.Insert(beforeAmount,
                     core::TwThousandNumber(_amount, _win, static_cast<float>(bursts) * _interval, 0));
}

void NewSuperWinDemo::Show(SuperWinShow::Kind render, float ratio) {
  constexpr float bet = 10'000;
  NewSuperWin& window = World::Get().Copy(*show);
  window.SetWin(static_cast<int64_t>(ratio * bet));
  auto [delay, duration] = (window.*render)(ratio);
  LogInfo("NewSuperWinDemo", "{}",
          Json::Object({{"RunLastWinDelay", delay}, {"RunLastWinDuration", duration}}).Write());
}

Task<> SuperWinRendererDefault::Render(int64_t win, SuperWinShow::Kind kind) {
  return _objects.ShowTaskAsync<NewSuperWin>(
      [=, this](NewSuperWin& window) { window.Celebrate(kind, win, _bet, _game); });
}

}  // namespace tidewheel::slots
