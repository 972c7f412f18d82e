#pragma once

#include "engine/object/object.h"
#include "engine/tween/sequence.h"

namespace tidewheel::legacy {

// How a copy of something flies from place to place: a field of whatever sends it off.
//
//   Flight flight{.sky = overReels, .endScale = 0.5f};
//   show.Append(flight.Fly(symbol->GetObject(), meter->Position()));
struct Flight {
  // Places are in the world. What is to fly is copied as it looks when its turn comes, at its size; it may go
  // after that, but not before: then nothing flies, and the time passes. The copy is gone with the sequence,
  // however that ends.
  TweenSequence Fly(const Ref<Object>& what, Vector3 from, Vector3 to) const;
  TweenSequence Fly(const Ref<Object>& what, Vector3 to) const;  // from where it is

  Ref<Object> sky;           // copies live in it, out of the reels' masks; none: beside the original
  float seconds = 1;         // on the way
  float stay = 0, fade = 0;  // and where it has arrived, before it is gone
  float startScale = 1, endScale = 1;  // of its own size
  Ease ease = defaultEase;
  std::string startSound, endSound;

 private:
  TweenSequence FlyFrom(const Ref<Object>& what, std::optional<Vector3> from, Vector3 to) const;
};
BOOST_DESCRIBE_STRUCT(Flight, (),
                      (sky, seconds, stay, fade, startScale, endScale, ease, startSound, endSound))

}  // namespace tidewheel::legacy
