#pragma once

#include "engine/lists/scroll_area.h"

namespace tidewheel::widgets {

// For a window that grows with what it shows: in the middle of the screen while it fits, else it scrolls.
class WindowScrollArea : public ScrollArea {
 public:
  bool WantsDrag(const PointerEvent& event) override { return Range() > 0 && ScrollArea::WantsDrag(event); }

 private:
  void Moved() override {
    const float room = std::max(0.f, ViewSize() - ContentSize());
    if (content) content->SetAnchoredPosition({0, Position() - room / 2});
  }

  BOOST_DESCRIBE_CLASS(WindowScrollArea, (ScrollArea), (), (), ())
};

}  // namespace tidewheel::widgets
