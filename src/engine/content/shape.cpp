/*
 * Works out the colours and measures of drawn pictures, and reads their parts from JSON. EdgesOf
 * says how far a shape's box lies from the picture's edges, in canvas units; Border builds on it
 * and gives pixels, and painting needs the same edges to put the boxes in place. The readers take
 * short forms too, such as a number for a whole shade or one shape for a list.
 */
#include "engine/content/shape.h"

namespace tidewheel {

Color Gradient::At(float part) const {
  if (colors.empty()) return {};
  // With three colours, a part of 0.75 gives place 1.5: halfway between the second and the third.
  float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(colors.size() - 1);
  auto index = static_cast<size_t>(place);
  // At the very end, or with a single colour, there is no next one to blend with.
  if (index + 1 >= colors.size()) return colors.back();
  return Lerp(colors[index], colors[index + 1], place - static_cast<float>(index));
}

// The shades of all shapes lie around all of them, so that these stay where they are to each other.
Sprite::Border DrawnPicture::EdgesOf(const Shape& one) const {
  Sprite::Border room;
  for (const Shape& each : shape) {
    for (const ShapeShade* shade : {&each.shadow, &each.glow}) {
      if (shade->size <= 0) continue;
      // Here y points up. A shade of size 6 at {0, -3} needs 6 at the left and right, 3 at the top
      // and 9 at the bottom.
      room.left = std::max(room.left, shade->size - shade->at.x);
      room.right = std::max(room.right, shade->size + shade->at.x);
      room.top = std::max(room.top, shade->size + shade->at.y);
      room.bottom = std::max(room.bottom, shade->size - shade->at.y);
    }
  }
  return {room.left + one.inset.left, room.bottom + one.inset.bottom, room.right + one.inset.right,
          room.top + one.inset.top};
}

// Takes the largest need of all shapes on each side. A picture of 160 by 72 with radius 24, rim 3
// and lip 6, without shades or inset, has halves of 80 and 33 and a corner of 25. That makes 50
// pixels at the left, right and top, and (6 + 25) * 2 = 62 at the bottom.
Sprite::Border DrawnPicture::Border() const {
  Sprite::Border border;
  for (const Shape& each : shape) {
    Sprite::Border edges = EdgesOf(each);
    Vector2 half{(size.x - edges.left - edges.right) / 2, (size.y - edges.top - edges.bottom - each.lip) / 2};
    float corner = std::max(std::min({each.radius, half.x, half.y}), each.rim.width + each.hollow) + 1;
    Vector2 reach{corner, corner};
    for (const ShapeShade* shade : {&each.shadow, &each.glow}) {
      if (shade->size <= 0) continue;
      reach.x = std::max(reach.x, corner + std::abs(shade->at.x));
      reach.y = std::max(reach.y, corner + std::abs(shade->at.y));
    }
    // Something is left to be stretched.
    reach.x = std::clamp(half.x - 0.5f, 0.0f, reach.x);
    // A half of 10 allows at most 9.5, which leaves one unit between the two sides.
    reach.y = std::clamp(half.y - 0.5f, 0.0f, reach.y);
    border.left = std::max(border.left, (edges.left + reach.x) * pixels);
    border.right = std::max(border.right, (edges.right + reach.x) * pixels);
    border.top = std::max(border.top, (edges.top + reach.y) * pixels);
    border.bottom = std::max(border.bottom, (edges.bottom + each.lip + reach.y) * pixels);
  }
  return border;
}

void Field<Gradient>::Read(Gradient& field, const Json& value, FieldReader& reader) {
  field.colors.resize(1);
  // Only a list that begins with text is a list of colours. Anything else is read as one colour,
  // into the place made above.
  if (value[0].Kind() == JsonKind::Text) {
    ReadField(field.colors, value, reader);
  } else {
    ReadField(field.colors[0], value, reader);
  }
}

// A bare number sets the size alone; colour and offset keep what the field had, such as the
// defaults of a shape's shadow.
void Field<ShapeShade>::Read(ShapeShade& field, const Json& value, FieldReader& reader) {
  if (value.IsObject())
    detail::ReadRecord(field, value, reader);
  else
    ReadField(field.size, value, reader);
}

void Field<ShapeRim>::Read(ShapeRim& field, const Json& value, FieldReader& reader) {
  if (value.IsObject())
    detail::ReadRecord(field, value, reader);
  else
    ReadField(field.width, value, reader);
}

void Field<Sprite::Border>::Read(Sprite::Border& field, const Json& value, FieldReader& reader) {
  if (value.IsArray()) {
    // A Rect carries the four numbers: x is left, y bottom, width right and height top.
    Rect edges{field.left, field.bottom, field.right, field.top};
    ReadField(edges, value, reader);
    field = {edges.x, edges.y, edges.width, edges.height};
  } else {
    ReadField(field.left, value, reader);
    field = {field.left, field.left, field.left, field.left};
  }
}

void Field<std::vector<Shape>>::Read(std::vector<Shape>& field, const Json& value, FieldReader& reader) {
  // What is read replaces the list. Each shape starts from the defaults, and a single one becomes
  // a list of one.
  field.clear();
  if (!value.IsArray()) return ReadField(field.emplace_back(), value, reader);
  for (size_t i = 0; i < value.Size(); ++i) {
    FieldReader::At at(reader, i);
    ReadField(field.emplace_back(), value[i], reader);
  }
}

}  // namespace tidewheel
