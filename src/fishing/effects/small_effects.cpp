/*
 * Moves, scales, places or removes objects with small components, and makes signs and short-lived
 * objects for other code. Continuous motion advances in Update by the frame time, while sequences
 * are coroutines that Started sets off and forgets. MakeForAWhile leans on Ef_DestroyDelay to end
 * what it makes.
 */
#include "fishing/effects/small_effects.h"

#include "engine/draw/cursor.h"
#include "engine/object/world.h"
#include "engine/ui/cameras/camera_aspect.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void Ef_AutoRotate::Update() {
  GetObject().SetLocalRotation(AboutZ(GetObject().LocalAngles().z + Speed * FrameTime()));
}

Task<> Ef_DestroyDelay::DestroyAsync() {
  co_await Seconds(delay);
  GetObject().Destroy();
}

void Ef_RandomMoveAtScreen::Created() { _direction = RandomDirection(); }

void Ef_RandomMoveAtScreen::Update() {
  constexpr float checkInterval = 0.2f;
  const Vector3 place = GetObject().Position() + _direction * (Speed * FrameTime());
  GetObject().SetPosition(place);
  if (_untilCheck < 0) {
    _untilCheck = checkInterval;
    // The world is shrunk by the radius, so the turn comes before the circle's rim leaves it.
    // Minus place points to the origin, and the random half tilts that a little: from (10, 0) with
    // a draw of (0, 1) it heads along (-10, 0.5).
    if (!Grown(Game().WorldDimension(), -BoundCircleRadius).Contains(place.XY()))
      _direction = Normalized(RandomDirection() * 0.5f - place.XY());
  }
  _untilCheck -= FrameTime();
}

Task<> Ef_BubbleManager::GushAsync() {
  constexpr float pause = 3, spread = 80;
  for (;;) {
    // Waiting out the duration and the pause first lets the last gush end before the emitter is
    // moved.
    co_await Seconds(Par_Bubble->GetDuration() + pause);
    const Vector2 place = RandomIn(Game().WorldDimension());
    Par_Bubble->GetObject().SetPosition(AtDepth(place, Defines::GlobleDepth_SceneBubblePar));
    Par_Bubble->GetObject().SetRotation(UpToRotation(RandomInDisc(spread) - place));
    Par_Bubble->Play();
  }
}

void Ef_CameraAspectSettor::Created() {
  const Rect shown = IsAffectByScreenNum ? Game().WorldDimension() : Defines::WorldDimensionUnit;
  GetObject().GetOrAdd<CameraAspect>().SetAspect(shown.width / shown.height);
}

void Ef_HideCursor::Enabled() { ShowCursor(false); }
void Ef_HideCursor::Disabled() { ShowCursor(true); }

// With the defaults it waits 0.5 s, grows from 0 to 1.2 in 0.5 s and settles at 1 in 0.1 s.
Task<> PopAnimation::PopAsync() {
  constexpr float largest = 1.2f;
  co_await Seconds(delayTime);
  co_await OverTime(0.5f, [this](float part) {
    GetObject().SetLocalScale({Lerp(ScaleX, largest, part), Lerp(ScaleY, largest, part), 1});
  });
  co_await OverTime(0.1f, [this](float part) { GetObject().SetLocalScale(Evenly(Lerp(largest, 1, part))); });
}

Object& MakeSignAbove(Object& seat, const Object& prefab) {
  Object& sign = World::Get().Copy(prefab, &seat);
  sign.SetLocalPosition({0, 112.788246f, -0.002f});
  return sign;
}

void DropEffect(const Object& prefab, const Object& on) {
  World::Get()
      .Copy(prefab, &Game().GetObject())
      .SetPosition(AtDepth(on.Position().XY(), Defines::GlobleDepth_BombParticle));
}

Object& MakeForAWhile(const std::string& name, float seconds) {
  Object& holder = World::Get().Make(name, &Game().GetObject());
  // Started reads the delay, so it has to be set before that runs.
  holder.Add<Ef_DestroyDelay>().delay = seconds;
  return holder;
}

}  // namespace tidewheel::fishing
