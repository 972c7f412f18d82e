/*
 * Puts an object's children in order, one axis at a time. Measure gathers them and notes their
 * sizes and the room they need; Arrange then fits the object if asked, lets the subclass fill in
 * the places, and moves the children only if those differ from the last ones. So Measure has to
 * come first for each axis.
 */
#include "engine/ui/layout/layout.h"

#include "engine/object/world.h"

namespace tidewheel {
namespace {

void Put(Object& object, Axis axis, float start, float size) {
  CanvasBox box = object.GetBox();
  float edge = axis == Axis::X ? 0 : 1;
  Along(box.anchorMin, axis) = Along(box.anchorMax, axis) = edge;
  Along(box.size, axis) = size;
  // The position is that of the pivot from the left or upper edge, with y upwards: start 10, size
  // 40 and pivot 0.5 give 30 across and -30 down.
  Along(box.position, axis) =
      axis == Axis::X ? start + box.pivot.x * size : -start - (1 - box.pivot.y) * size;
  object.SetBox(box);
}

}  // namespace

void Layout::UpdateChildren() {
  uint32_t version = World::Get().TreeVersion();
  if (std::exchange(_treeVersion, version) == version) return;
  std::vector<Child> children;
  for (Object* object : GetObject().Children()) {
    if (!object->IsActive()) continue;
    const auto* item = object->Get<LayoutItem>();
    if (item && item->IsIgnored()) continue;
    children.push_back({.object = object, .id = object->Id(), .item = item, .layout = object->Get<Layout>()});
    for (const Graphic* graphic : object->GetAll<Graphic>()) children.back().graphics.push_back(graphic);
  }
  // Other children, or another order, must be put even at the same places, so the noted ones are
  // dropped.
  if (!std::ranges::equal(children, _children, {}, &Child::id, &Child::id)) {
    for (auto& placed : _placed) placed.clear();
  }
  _children = std::move(children);
}

float Layout::Wanted(const Child& child, Axis axis) {
  // A wanted size of 0 or more wins outright, over the largest size too.
  float size = child.item ? Along(child.item->GetWantedSize(), axis) : -1;
  if (size >= 0) return size;
  if (child.layout) {
    size = Along(child.layout->WantedSize(), axis);
  } else {
    size = 0;
    for (const Graphic* graphic : child.graphics) {
      size = std::max(size, axis == Axis::X ? graphic->WantedWidth() : graphic->WantedSize().y);
    }
    size = size > 0 ? std::ceil(size) : Along(child.object->Size(), axis);
  }
  float largest = child.item ? Along(child.item->GetLargestSize(), axis) : 0;
  return largest > 0 ? std::min(size, largest) : size;
}

void Layout::Measure(Axis axis) {
  UpdateChildren();
  for (Child& child : _children) {
    Along(child.size, axis) = Resizes(axis) ? Wanted(child, axis) : Along(child.object->Size(), axis);
  }
  float around = axis == Axis::X ? padding.left + padding.right : padding.bottom + padding.top;
  Along(_wantedSize, axis) = Need(axis) + around;
}

float Layout::Room(Axis axis) const {
  Vector2 size = GetObject().Size();
  return axis == Axis::X ? size.x - padding.left - padding.right : size.y - padding.bottom - padding.top;
}

float Layout::Before(Axis axis) const {
  // Alignments 0, 1 and 2 put none, half or all of the free room before the children.
  return static_cast<float>(axis == Axis::X ? static_cast<int>(alignX) : static_cast<int>(alignY)) / 2;
}

void Layout::Arrange(Axis axis) {
  // Comes before Room is asked, as that reads the object's size.
  if (axis == Axis::X ? fitWidth : fitHeight) {
    Vector2 size = GetObject().Size();
    Along(size, axis) = Along(_wantedSize, axis);
    GetObject().SetSize(size);
  }
  _places.assign(_children.size(), {});
  Arrange(axis, Room(axis), _places);
  for (Place& place : _places) place.start += axis == Axis::X ? padding.left : padding.top;
  std::vector<Place>& placed = _placed[static_cast<int>(axis)];
  if (placed == _places) return;
  // Now placed holds the new places, for the next comparison.
  std::swap(placed, _places);
  for (size_t i = 0; i < _children.size(); ++i) {
    Put(*_children[i].object, axis, placed[i].start, placed[i].size);
  }
}

}  // namespace tidewheel
