/*
 * Reads a condition's text into the name of a value, a comparison and a number, and later tests
 * the current value with them. A text without a sign compares with 0: "open" holds for anything
 * but 0, "!open" for 0 alone.
 */
#include "engine/animate/animator_state.h"

#include <charconv>

namespace tidewheel {

bool AnimatorCondition::Holds(float current) const {
  switch (kind) {
    case Kind::Equal:
      return current == number;
    case Kind::Other:
      return current != number;
    case Kind::Above:
      return current > number;
    case Kind::Below:
      return current < number;
  }
}

void Field<AnimatorCondition>::Read(AnimatorCondition& field, const Json& value, FieldReader& reader) {
  using Kind = AnimatorCondition::Kind;
  constexpr std::pair<std::string_view, Kind> signs[] = {
      {" != ", Kind::Other}, {" = ", Kind::Equal}, {" > ", Kind::Above}, {" < ", Kind::Below}};
  std::string text = value.Text();
  field = {text};
  if (text.starts_with('!')) field = {text.substr(1), Kind::Equal};
  for (auto [sign, kind] : signs) {
    size_t at = text.find(sign);
    if (at == text.npos) continue;
    field = {text.substr(0, at), kind};
    const char *begin = text.data() + at + sign.size(), *end = text.data() + text.size();
    // The number has to reach to the end of the text: "idle = 3x" stops before the x and fails, as
    // does a sign with nothing behind it.
    if (std::from_chars(begin, end, field.number).ptr == end && begin != end) break;
    return reader.Fail("\"" + text + "\" compares with no number");
  }
  if (field.value.empty() || field.value.find(' ') != std::string::npos)
    reader.Fail("\"" + text + "\" is no condition: \"open\", \"!open\", \"idle = 3\", \"speed > 0.5\"");
}

}  // namespace tidewheel
