#pragma once

#include "engine/lists/list_types.h"
#include "engine/lists/recycling_list.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel {

// A phone's screen of 320 × 180 units, 60 frames a second.
class ListsTest : public ControlsTest {
 protected:
  ListsTest() { AddListTypes(types); }

  void Frames(int count) {
    for (int i = 0; i < count; ++i) loop.Frame(1 / 60.);
  }
  // A finger goes this way in so many frames, and is lifted in the next one after `rest` more.
  void Swipe(Vector2 from, Vector2 way, int frames, int rest = 0) {
    Send(Type::PointerDown, from);
    Frames(1);
    for (int i = 1; i <= frames; ++i) {
      Send(Type::PointerMove, from + way * (static_cast<float>(i) / static_cast<float>(frames)));
      Frames(1);
    }
    Frames(rest);
    Send(Type::PointerUp, from + way);
  }
  void Send(Type type, Vector2 at, int finger = 0) {
    input.Handle({.type = type, .position = at, .finger = finger});
  }
  // Until nothing scrolls any more, 5 seconds at most.
  void Settle(const ScrollArea& area) {
    loop.RunUntil([&] { return !area.IsScrolling(); }, 5);
  }

  Subscriptions all;
};

}  // namespace tidewheel
