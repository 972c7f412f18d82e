/*
 * Builds the shows for big wins and for the win at the end of a feature. A big win gets its own
 * copy of the prefab, which picks its title and prizes and counts up the amount. The other show is
 * a window with the pending win.
 */
#include "slots/titles/dragon_playhouse/win_shows.h"

#include "core/scene/running_number.h"
#include "core/utils.h"
#include "engine/object/world.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::dragon_playhouse {

void ZuvSuperWin::SetPrize(const Sprite& prize, net::CurrencyType currencyType) {
  const bool isGem = currencyType == net::CurrencyType::Gem;
  Particles& prizes = *_throwingEffect->Get<Particles>();
  prizes.SetSprite(prize);
  prizes.SetMesh(isGem ? ParticleMesh::Gem : ParticleMesh::Coin);
  prizes.SetStartSizeByAxis(isGem ? Vector3(9, 9, 9) : Vector3(3, 3, 6));
}

TweenSequence ZuvSuperWin::RenderAnimation(const std::string& kind, float duration) {
  bigWinTitle->SetActive(kind == "big");
  megaWinTitle->SetActive(kind == "mega");
  // The count is inserted at the start and runs beside the waits. With a sound delay of 0.5 and a
  // duration of 5, the sound plays at 0.5 s, the amount is complete at 4 s and the sequence ends
  // at 5.5 s.
  return MakeSequence()
      .Wait(soundDelay)
      .Append([kind] { core::Utils::AudioManager().PlaySound(kind + "_win"); })
      .Wait(duration)
      .Insert(0, core::TwThousandNumber(amount, _win, duration * 0.8, 0));
}

Task<> ZuvSuperWinRenderer::Render(int64_t win, ZuvSuperWin::Kind kind) {
  ZuvSuperWin& show = World::Get().Copy(*_superWinPrefab);
  show.Celebrate(kind, win, _bet, _game);
  // The caller waits until the copy is destroyed, so the show has to end by destroying its object.
  return show.GetObject().WhenDestroyed();
}

Task<> ZuvWinningRenderer::RenderWinning(std::string, std::string toState) {
  // A change to any other state ends at once, without a window.
  if (toState == "main") co_await _windows.Create(_game.PendingWin());
}

}  // namespace tidewheel::dragon_playhouse
