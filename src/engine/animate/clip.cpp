/*
 * Reads clips and their tracks from JSON, and works out what a track's value is at a given time.
 * Each number of a key goes into a curve of its own, and all curves of a track share the same
 * times. There is one entry in _eases for each point of a curve, so an index found in the first
 * curve serves for the others and for the eases.
 */
#include "engine/animate/clip.h"

#include <algorithm>

namespace tidewheel {

namespace {

constexpr float instant = 0.0001f;  // seconds that a switch takes

// How many numbers there are; none when it is no value.
size_t ReadNumbers(Numbers& numbers, const Json& value, FieldReader& reader) {
  if (value.Kind() == JsonKind::Text) {
    Color color;
    ReadField(color, value, reader);
    numbers = {color.r, color.g, color.b, color.a};
    return 4;
  }
  if (value.Kind() == JsonKind::Boolean) {
    numbers[0] = value.Boolean();
    return 1;
  }
  if (!value.IsArray()) {
    ReadField(numbers[0], value, reader);
    return 1;
  }
  // An empty list, or one of more than four numbers, counts as no value, which the caller reports.
  if (value.Size() == 0 || value.Size() > numbers.size()) return 0;
  for (size_t i = 0; i < value.Size(); ++i) ReadField(numbers[i], value[i], reader);
  return value.Size();
}

}  // namespace

Numbers ClipTrack::At(float time) const {
  Numbers at{};
  const std::vector<Vector2>& keys = _numbers[0].points;
  // The first key later than the time, so the one before it begins the stretch. With keys at 0 and
  // 0.3, a time of 0.1 gives 1, and the ease of key 1 counts. Before the first key and from the
  // last one on there is no stretch to ease.
  size_t next = std::ranges::upper_bound(keys, time, {}, &Vector2::x) - keys.begin();
  const std::optional<Ease>* ease = next > 0 && next < keys.size() ? &_eases[next] : nullptr;
  for (size_t i = 0; i < _numbers.size(); ++i) {
    if (ease && *ease) {
      Vector2 from = _numbers[i].points[next - 1], to = _numbers[i].points[next];
      at[i] = Lerp(from.y, to.y, static_cast<float>(Eased(**ease, (time - from.x) / (to.x - from.x))));
    } else {
      at[i] = _numbers[i].At(time);
    }
  }
  return at;
}

void Field<ClipTrack>::Read(ClipTrack& field, const Json& value, FieldReader& reader) {
  if (!value.IsArray() || value.Size() == 0) return reader.Fail("needs a list of keys: [[time, value], …]");
  field = {};
  for (size_t i = 0; i < value.Size(); ++i) {
    FieldReader::At at(reader, i);
    const Json key = value[i];
    Numbers numbers{};
    float time = 0;
    std::optional<Ease> ease;
    size_t size = key.IsArray() && key.Size() >= 2 ? ReadNumbers(numbers, key[1], reader) : 0;
    if (size == 0) {
      reader.Fail("needs a time and a value");
      continue;
    }
    ReadField(time, key[0], reader);
    if (key.Size() > 2) ReadField(ease.emplace(), key[2], reader);
    if (field._numbers.empty()) field._numbers.resize(size);
    if (size != field.Size()) {
      reader.Fail("has more or fewer numbers than the key before");
    } else if (!field._eases.empty() && time <= field.Length()) {
      reader.Fail("needs a later time than the key before");
    } else {
      // With false at 0 and true at 1, a point of value 0 is put in at 0.9999, so the curve
      // changes only just before the key. Its empty ease keeps _eases in step with the points.
      if (key[1].Kind() == JsonKind::Boolean && !field._eases.empty()) {
        Curve& held = field._numbers[0];  // the key before counts until this one
        held.points.push_back({time - instant, held.points.back().y});
        field._eases.push_back({});
      }
      for (size_t n = 0; n < size; ++n) field._numbers[n].points.push_back({time, numbers[n]});
      field._eases.push_back(ease);
    }
  }
}

void Field<Clip>::Read(Clip& field, const Json& value, FieldReader& reader) {
  detail::ReadRecord(field, value, reader);
  for (auto& [path, tracks] : field.tracks) {
    // At() takes the first curve without asking, so a track that got no valid key must not stay.
    std::erase_if(tracks, [](const auto& track) { return track.second.Size() == 0; });
    for (auto& [member, track] : tracks) field.length = std::max(field.length, track.Length());
  }
  // Events of the same time keep their order from the file. The last one is then the latest, which
  // the next line relies on.
  std::ranges::stable_sort(field.events, {}, &ClipEvent::at);
  if (!field.events.empty()) field.length = std::max(field.length, field.events.back().at);
}

}  // namespace tidewheel
