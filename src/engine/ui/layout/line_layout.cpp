/*
 * Lines children up along _line, where sizes add up, and aligns each by itself across it, where
 * the largest counts.
 */
#include "engine/ui/layout/line_layout.h"

namespace tidewheel {

float LineLayout::Need(Axis axis) const {
  float need = 0;
  for (const Child& child : Children()) {
    float size = Along(child.size, axis);
    need = axis == _line ? need + size : std::max(need, size);
  }
  // There is one gap fewer than children; the check keeps size() - 1 from wrapping round when
  // there are none.
  if (axis == _line && !Children().empty()) need += spacing * static_cast<float>(Children().size() - 1);
  return need;
}

void LineLayout::Arrange(Axis axis, float room, std::vector<Place>& places) const {
  bool fill = Sizes(axis) == ChildSize::Fill;
  for (size_t i = 0; i < places.size(); ++i) places[i].size = Along(Children()[i].size, axis);
  if (axis == _line) {
    float left = room - Need(axis);
    if (fill) {
      Share(left, places);
      left = 0;
      for (size_t i = 0; i < places.size(); ++i) {
        const LayoutItem* item = Children()[i].item;
        const float largest = item ? Along(item->GetLargestSize(), axis) : 0;
        if (largest <= 0 || places[i].size <= largest) continue;
        // What a limit cuts off isn't offered to the others; it is free room, which the alignment
        // divides.
        left += places[i].size - largest;
        places[i].size = largest;
      }
    }
    float at = left * Before(axis);
    for (Place& place : places) {
      place.start = at;
      at += place.size + spacing;
    }
  } else {
    for (size_t i = 0; i < places.size(); ++i) {
      // A child with share 0 keeps its size here too.
      if (fill && Children()[i].Share() > 0) places[i].size = room;
      places[i].start = (room - places[i].size) * Before(axis);
    }
  }
}

void LineLayout::Share(float left, std::vector<Place>& places) const {
  // What is missing is taken from the long ones.
  auto part = [&](size_t i) { return Children()[i].Share() * (left < 0 ? places[i].size : 1); };
  float parts = 0;
  for (size_t i = 0; i < places.size(); ++i) parts += part(i);
  // Without this the division below could be by 0.
  if (parts <= 0) return;
  for (size_t i = 0; i < places.size(); ++i) {
    // With equal shares, 60 too little for sizes 200 and 100 takes 40 and 20; 60 to spare gives 30
    // to each.
    places[i].size = std::max(0.f, places[i].size + left * part(i) / parts);
  }
}

}  // namespace tidewheel
