/*
 * Converts single JSON values to numbers, booleans and texts, with range checks, and builds the
 * messages for what doesn't fit. ReadPart runs a reader for one field or element and, when that
 * throws, puts the name or index before the message. As each enclosing ReadPart does the same on
 * the way out, the path grows from the inside.
 */
#include "engine/json/record.h"

#include <charconv>
#include <cmath>

namespace tidewheel::json_forms {
namespace {

// Knows the way to the part that didn't fit.
class PartError : public JsonError {
 public:
  // The base is initialised first, so the message is built before path and why are moved from.
  PartError(std::string path, std::string why)
      : JsonError(path + ": " + why), path(std::move(path)), why(std::move(why)) {}

  std::string path, why;
};

// A failure in "bet" of element 3 of "results" grows from bet to [3].bet to results[3].bet; an
// index gets no dot before it.
[[noreturn]] void PutBefore(const std::string& step, const JsonError& failure) {
  auto* part = dynamic_cast<const PartError*>(&failure);
  if (!part) throw PartError(step, failure.what());
  throw PartError(step + (part->path.starts_with('[') ? "" : ".") + part->path, part->why);
}

[[noreturn]] void RefuseKind(const char* wanted, const Json& from) {
  throw JsonError(std::string("expected ") + wanted + ", got " + NameOf(from.Kind()));
}

[[noreturn]] void RefuseRange(const Json& from) { throw JsonError(from.Text() + " is out of range"); }

// A text that is one number and nothing else, but for blanks around it or a plus.
template <class N>
N NumberIn(const Json& from) {
  std::string_view text = from.View();
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  if (text.starts_with('+')) text.remove_prefix(1);
  N number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error == std::errc::result_out_of_range) RefuseRange(from);
  // Characters left over count as a failure too, and so does an empty text.
  if (error != std::errc() || end != text.data() + text.size()) {
    throw JsonError("expected a number, got a text that is none");
  }
  return number;
}

template <class N>
N ReadWhole(const Json& from, N least, N most) {
  N number = 0;
  switch (from.Kind()) {
    case JsonKind::Integer:
      if constexpr (std::is_signed_v<N>)
        number = from.Integer();
      else
        number = from.Unsigned();
      break;
    case JsonKind::Real: {
      // In the default rounding mode a half goes to the even neighbour: 2.5 gives 2, 3.5 gives 4.
      double nearest = std::nearbyint(from.Real());
      // Comes before the cast, which is undefined outside the range of N. INT64_MAX turns into
      // 2^63 as a double and stays that with 1 added, hence the less-than. The negation refuses
      // NaN as well.
      if (!(nearest >= static_cast<double>(least) && nearest < static_cast<double>(most) + 1))
        RefuseRange(from);
      number = static_cast<N>(nearest);
      break;
    }
    case JsonKind::Text:
      number = NumberIn<N>(from);
      break;
    default:
      RefuseKind("a number", from);
  }
  // N can be wider than the type in the record: 300 fits int64_t, but not a most of 127.
  if (number < least || number > most) RefuseRange(from);
  return number;
}

}  // namespace

int64_t ReadInteger(const Json& from, int64_t least, int64_t most) { return ReadWhole(from, least, most); }
uint64_t ReadUnsigned(const Json& from, uint64_t most) { return ReadWhole<uint64_t>(from, 0, most); }

double ReadReal(const Json& from, double most) {
  double number = 0;
  if (from.Kind() == JsonKind::Text)
    number = NumberIn<double>(from);
  else if (from.Kind() == JsonKind::Integer || from.Kind() == JsonKind::Real)
    number = from.Real();
  else
    RefuseKind("a number", from);
  // Negated so that NaN, for which no comparison holds, is refused along with infinity.
  if (!(std::abs(number) <= most)) RefuseRange(from);
  return number;
}

bool ReadBoolean(const Json& from) {
  return from.Kind() == JsonKind::Integer ? from.Integer() != 0 : from.Boolean();
}

std::string ReadText(const Json& from) {
  if (from.IsArray() || from.IsObject()) RefuseKind("a text", from);
  return from.Text();
}

void Expect(JsonKind kind, const Json& from) {
  if (from.Kind() != kind) RefuseKind(NameOf(kind), from);
}

void RefuseName(const Json& from) { throw JsonError("there is no \"" + from.Text() + "\""); }

void ReadPart(std::string_view name, const Json& from, void* into, Reader read) {
  // Absent leaves the field as it is; a null goes on to the reader, where a Json field takes it.
  if (from.Kind() == JsonKind::Absent) return;
  try {
    read(into, from);
  } catch (const JsonError& failure) {
    PutBefore(std::string(name), failure);
  }
}

void ReadPart(size_t index, const Json& from, void* into, Reader read) {
  try {
    read(into, from);
  } catch (const JsonError& failure) {
    PutBefore("[" + std::to_string(index) + "]", failure);
  }
}

}  // namespace tidewheel::json_forms
