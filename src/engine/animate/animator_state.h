#pragma once

#include "engine/animate/clip.h"

namespace tidewheel {

// What has to hold for an animator to change its state, in a text: "open", "!open", "idle = 3", "speed >
// 0.5".
struct AnimatorCondition {
  enum class Kind : uint8_t { Equal, Other, Above, Below };
  std::string value;
  Kind kind = Kind::Other;
  float number = 0;

  bool Holds(float current) const;
};
template <>
struct Field<AnimatorCondition> {
  static void Read(AnimatorCondition& field, const Json& value, FieldReader& reader);
  static void Copy(AnimatorCondition& to, const AnimatorCondition& from, const CopyMap&) { to = from; }
};

// A way to another state.
struct AnimatorChange {
  std::string to;
  std::vector<AnimatorCondition> when;  // all of them; without any, at the end of the clip
  float seconds = 0;                    // of the cross-fade
};
BOOST_DESCRIBE_STRUCT(AnimatorChange, (), (to, when, seconds))

struct AnimatorState {
  std::shared_ptr<const Clip> clip;  // none: all is as it was before
  float speed = 1;                   // below 0 it plays backwards, from its end
  std::string speedBy;               // the name of a value by which the speed is multiplied
  std::vector<AnimatorChange> next;  // the first that can be taken is
};
BOOST_DESCRIBE_STRUCT(AnimatorState, (), (clip, speed, speedBy, next))

}  // namespace tidewheel
