/*
 * Derives one side of the object from the other, or both from its parent.
 */
#include "engine/ui/layout/aspect_fit.h"

namespace tidewheel {

void AspectFit::Arrange(Axis) {
  Object& object = GetObject();
  Vector2 size = object.Size();
  Vector2 room = object.Parent() ? object.Parent()->Size() : size;
  // Room 200 by 100 at aspect 1: Inside keeps the height, 100 by 100; Cover keeps the width, 200
  // by 200.
  bool byHeight = kind == AspectKind::Width || (room.x > room.y * aspect) == (kind == AspectKind::Inside);
  if (kind == AspectKind::Height) byHeight = false;
  if (kind == AspectKind::Inside || kind == AspectKind::Cover) size = room;
  object.SetSize(byHeight ? Vector2{size.y * aspect, size.y} : Vector2{size.x, size.x / aspect});
}

}  // namespace tidewheel
