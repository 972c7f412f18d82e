/*
 * Builds the sequence that copies an object, moves and scales the copy, lets it stay and fade, and
 * destroys it. The steps share one Flyer, which is empty until the flight sets out and again once
 * the copy is gone. Each step therefore checks for a copy before it touches one.
 */
#include "slots/titles/common/motion/flight.h"

#include "engine/object/world.h"
#include "engine/tween/value.h"
#include "engine/ui/graphics/alpha_group.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {
namespace {

struct Flyer : Tracked {
  Ref<Object> copy;
  Vector3 from, scale;
};

// Empties the Flyer before destroying, so a second call finds nothing to do.
void Land(Flyer& flyer) {
  if (const Ref<Object> copy = std::exchange(flyer.copy, nullptr)) copy->Destroy();
}

}  // namespace

TweenSequence Flight::Fly(const Ref<Object>& what, Vector3 from, Vector3 to) const {
  return FlyFrom(what, from, to);
}

TweenSequence Flight::Fly(const Ref<Object>& what, Vector3 to) const { return FlyFrom(what, {}, to); }

TweenSequence Flight::FlyFrom(const Ref<Object>& what, std::optional<Vector3> from, Vector3 to) const {
  const auto flyer = std::make_shared<Flyer>();
  // The fields are captured by value, so later changes to the Flight don't reach a sequence
  // already built. With scales 1 and 0.5, the copy is at 0.75 of its size halfway.
  auto move = [flyer, to, start = startScale, end = endScale](float part) {
    if (!flyer->copy) return;
    flyer->copy->SetPosition(flyer->from + (to - flyer->from) * part);
    flyer->copy->SetLocalScale(flyer->scale * Lerp(start, end, part));
  };
  auto vanish = [flyer](float alpha) {
    if (flyer->copy) flyer->copy->GetOrAdd<AlphaGroup>().SetAlpha(alpha);
  };
  auto setOut = [flyer, what, from, move, sky = sky, sound = startSound] {
    if (!what) return;
    Object& copy = World::Get().Copy(*what, what->Parent());
    if (sky) copy.SetParent(sky.Get());
    flyer->copy = &copy;
    flyer->from = from.value_or(what->Position());
    // Read after the change of parent, as a local scale counts from the parent it has now.
    flyer->scale = copy.LocalScale();
    // Puts the copy at its start before it is switched on, so that it isn't seen elsewhere first.
    move(0);
    copy.SetActive(true);
    FireAudioEventSafely(sound);
  };
  return MakeSequence()
      .Append(setOut)
      .Append(TweenValue<float>(*flyer, {}, move, Between{0.f, 1.f}, seconds).SetEase(ease))
      .Append([sound = endSound] { FireAudioEventSafely(sound); })
      .Wait(stay)
      .Append(fade > 0 ? TweenValue<float>(*flyer, {}, vanish, Between{1.f, 0.f}, fade) : Tween())
      .OnComplete([flyer] { Land(*flyer); })
      .OnKill([flyer] { Land(*flyer); });
}

}  // namespace tidewheel::legacy
