#pragma once

#include "engine/controls/control.h"
#include "engine/lists/scroll_area.h"

namespace tidewheel {

// Shows which part of a scroll area is in view, and moves it under a finger. It hides its handle when all is.
class ScrollBar : public Control, public IPointerClick, public IPointerDrag {
 public:
  void SetArea(ScrollArea* value) { area = value; }

  void PointerPressed(const PointerEvent& event) override;
  void PointerClicked(const PointerEvent& event) override { Follow(event); }
  void Dragged(const PointerEvent& event) override { Follow(event); }

 private:
  void Created() override;
  void LateUpdate() override;
  float PlaceOf(Vector2 screen) const;
  void Follow(const PointerEvent& event);

  Ref<ScrollArea> area;
  Ref<Object> handle;   // moves within its parent
  float shortest = 30;  // of the handle

  float _start = 0, _length = 0, _room = 0;  // of the handle, and of what it moves in
  float _grip = 0;                           // from the start of the handle to where it was taken

  BOOST_DESCRIBE_CLASS(ScrollBar, (Control), (), (), (area, handle, shortest))
};

}  // namespace tidewheel
