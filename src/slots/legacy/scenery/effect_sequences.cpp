/*
 * Builds sequences that blink an object, show it for a while or throw a shower of coins, and moves
 * the coins that are thrown. CoinSpringEffect copies its template through Throw; each copy then
 * flies by its own Update, apart from the sequence, and destroys itself in the end.
 */
#include "slots/legacy/scenery/effect_sequences.h"

#include "core/utils.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/loop.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {
namespace {

constexpr int coinsForASound = 20;
constexpr double coinSeconds = 5;
constexpr float units = 100, gravity = 9.81f * units;

float Whole(int from, int to) { return static_cast<float>(Random::Int(from, to)); }

void Throw(const TDCoin& original) {
  Object& coin = World::Get().Copy(original.GetObject(), original.GetObject().Parent());
  coin.SetActive(true);
  coin.Get<TDCoin>()->RenderMove();
}

}  // namespace

TweenSequence BlinkEffect(Ref<Object> object, double secondsForOneLoop, int loopTimes) {
  return MakeSequence()
      .Append(Hiding(object))
      .Wait(secondsForOneLoop / 2)
      .Append(Showing(object))
      .Wait(secondsForOneLoop / 2)
      .SetLoops(loopTimes);
}

TweenSequence ActiveForDurationEffect(slots::GameDataSource& game, Ref<Object> object, double duration,
                                      std::string soundAtStart, std::string soundAtStop) {
  return MakeSequence()
      .Append([object, soundAtStart] {
        FireAudioEventSafely(soundAtStart);
        SetActive(object, true);
      })
      .Wait(duration)
      .Append(Hiding(object))
      .OnComplete({game, [&game, soundAtStop] {
                     FireAudioEventSafely(soundAtStop);
                     game.UpdateFreeFromSpinResult();
                   }});
}

TweenSequence CoinSpringEffect(Ref<TDCoin> coin, double duration, double repeatRate) {
  // 0.3 / 0.1 comes out just below 3 in floating point; the small addition keeps the cast from
  // losing the third coin. A duration shorter than one interval gives an empty sequence.
  int coins = static_cast<int>(duration / repeatRate + 1e-9);
  if (coins == 0) return {};
  auto thrown = std::make_shared<int>(0);
  return MakeSequence()
      .Append([coin, thrown] {
        if (coin) Throw(*coin);
        // Sounds with the 20th coin, the 40th and so on. The count is held by a shared pointer, so
        // copies of this step count together.
        if (++*thrown % coinsForASound == 0) core::Utils::AudioManager().PlaySound("coindrop");
      })
      .Wait(repeatRate)
      .SetLoops(coins);
}

void TDCoin::RenderMove() {
  // Up to 800 units a second sideways, and 1000 to 1400 upwards; at 1200, a gravity of 981 turns
  // the coin round after about 1.2 s.
  _speed = Vector3(Whole(-8, 8), 12 + Whole(-2, 2), 0) * units;
  _turning = {Whole(-359, -239), Whole(-80, 80), Whole(-50, 50)};
  _seconds = 0;
  _isMoving = true;
}

void TDCoin::Update() {
  if (!_isMoving) return;
  _seconds += Time::Delta();
  if (_seconds > coinSeconds) return GetObject().Destroy();
  auto seconds = static_cast<float>(Time::Delta());
  _speed.y -= gravity * seconds;
  GetObject().SetLocalPosition(GetObject().LocalPosition() + _speed * seconds);
  GetObject().SetLocalAngles(GetObject().LocalAngles() + _turning * seconds);
}

void TDCoin::Disabled() {
  // RenderMove is called on the copies, so a template that is hidden stays, and only a coin in
  // flight goes.
  if (_isMoving) GetObject().Destroy();
}

}  // namespace tidewheel::legacy
