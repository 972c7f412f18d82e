#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/curve.h"
#include "engine/tween/ease.h"

namespace tidewheel {

// A number, a vector or a colour; only the first ones count.
using Numbers = std::array<float, 4>;

// One value over time. It goes smoothly through its keys; to one with an ease it goes from the key before in
// that way. True or false stays until the next key.
class ClipTrack {
 public:
  size_t Size() const { return _numbers.size(); }  // how many numbers each key has
  float Length() const { return _numbers.empty() ? 0 : _numbers[0].points.back().x; }
  Numbers At(float time) const;

 private:
  friend struct Field<ClipTrack>;
  std::vector<Curve> _numbers;
  std::vector<std::optional<Ease>> _eases;
};

// Keys are [time, value] or [time, value, ease]. A value is a number, true or false, a list of numbers or a
// colour.
template <>
struct Field<ClipTrack> {
  static void Read(ClipTrack& field, const Json& value, FieldReader& reader);
};

struct ClipEvent {
  float at = 0;
  std::string call;
  Json with;
};
BOOST_DESCRIBE_STRUCT(ClipEvent, (), (at, call, with))

// How objects move and change over time: an asset of the content, played by animators.
//
//   {"tracks": {".": {"scale": [[0, 0.5], [0.3, 1, "OutBounce"]]},
//               "Title": {"at": [[0, [0, 80]], [0.3, [0, 0]]],
//                         "Text.color": [[0, "#ffffff00"], [0.3, "#ffffff"]]}},
//    "events": [{"at": 0.3, "call": "PlaySound", "with": "knock"}]}
//
// Tracks stand under the path of an object, seen from the animator's, "." for that one itself. They move its
// at, turn, scale, size and active, which are those of scene files, and fields of its components: numbers,
// vectors, colours, true or false. Events call operations of the animator's object.
struct Clip {
  float length = 0;  // up to the last key or event, unless it says more
  bool repeats = false;
  template <class T>
  using Named = std::vector<std::pair<std::string, T>>;
  Named<Named<ClipTrack>> tracks;
  std::vector<ClipEvent> events;  // by time
};
BOOST_DESCRIBE_STRUCT(Clip, (), (length, repeats, tracks, events))

template <>
struct Field<Clip> {
  static void Read(Clip& field, const Json& value, FieldReader& reader);
};
template <>
struct Field<std::shared_ptr<const Clip>> : AssetField<std::shared_ptr<const Clip>> {};

}  // namespace tidewheel
