/*
 * Reads the small fixed-size kinds from scene values and keeps the path that a reader's reports
 * name. Numbers go into a local array first and reach the field only when the list's length or the
 * colour text fits, so a refused value leaves the field as it was. Each At lengthens the path
 * shared through its reader and cuts it back when it goes, so they must end in the reverse order
 * of their making, as nested blocks make them do.
 */
#include "engine/object/field.h"

#include <charconv>
#include <span>

namespace tidewheel {
namespace {

// Whether the value is a list of as many numbers as fit, at least `least`.
bool ReadNumbers(std::span<float> numbers, size_t least, const Json& value, FieldReader& reader) {
  // A shorter list leaves the last numbers as the caller set them.
  if (!value.IsArray() || value.Size() < least || value.Size() > numbers.size()) {
    std::string count = std::to_string(numbers.size());
    if (least < numbers.size()) count = std::to_string(least) + " or " + count;
    reader.Fail("needs a list of " + count + " numbers");
    return false;
  }
  for (size_t i = 0; i < value.Size(); ++i) {
    FieldReader::At at(reader, i);
    Field<float>::Read(numbers[i], value[i], reader);
  }
  return true;
}

bool ReadHex(std::string_view text, std::span<float> parts) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  // One pair of digits each step: i = 1, 3, 5 go to parts 0, 1, 2, so "#ff8000" gives 1, 128/255
  // and 0.
  for (size_t i = 1; i < text.size(); i += 2) {
    int part = 0;
    const char* end = text.data() + i + 2;
    if (std::from_chars(text.data() + i, end, part, 16).ptr != end) return false;
    parts[i / 2] = static_cast<float>(part) / 255;
  }
  return true;
}

}  // namespace

FieldReader::At::At(FieldReader& reader, std::string_view name)
    : _reader(reader), _length(reader._path.size()) {
  std::string& path = reader._path;
  if (name.find_first_of(".[]\"/ ") != name.npos) {
    path.append("[\"").append(name).append("\"]");
  } else {
    if (_length) path += '.';
    path += name;
  }
}
FieldReader::At::At(FieldReader& reader, size_t index) : _reader(reader), _length(reader._path.size()) {
  reader._path += '[' + std::to_string(index) + ']';
}

void Field<Vector2>::Read(Vector2& field, const Json& value, FieldReader& reader) {
  float n[2];
  if (ReadNumbers(n, 2, value, reader)) field = {n[0], n[1]};
}

void Field<Vector3>::Read(Vector3& field, const Json& value, FieldReader& reader) {
  // [1, 2] keeps the z that the field has already.
  float n[3] = {0, 0, field.z};
  if (ReadNumbers(n, 2, value, reader)) field = {n[0], n[1], n[2]};
}

void Field<Rect>::Read(Rect& field, const Json& value, FieldReader& reader) {
  float n[4];
  if (ReadNumbers(n, 4, value, reader)) field = {n[0], n[1], n[2], n[3]};
}

void Field<Color>::Read(Color& field, const Json& value, FieldReader& reader) {
  // Without a fourth part the colour is opaque.
  float n[4] = {0, 0, 0, 1};
  if (value.Kind() == JsonKind::Text) {
    if (!ReadHex(value.Text(), n))
      return reader.Fail("\"" + value.Text() + "\" is no colour: #rrggbb or #rrggbbaa");
  } else if (!ReadNumbers(n, 3, value, reader)) {
    return;
  }
  field = {n[0], n[1], n[2], n[3]};
}

}  // namespace tidewheel
