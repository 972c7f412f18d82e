#pragma once

#include "engine/controls/touch/pointer.h"

namespace tidewheel {

// Something that can be dragged to another place: a preview of it follows the finger, and goes back when it
// is let go where nobody takes it. DragSupport says what it is and who does.
class DragSource : public Component, public IPointerDrag {
 public:
  bool WantsDrag(const PointerEvent&) override { return !_isDragged && CanDrag(); }
  void DragBegun(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent& event) override;

 protected:
  void Disabled() override;

  // Else the drag goes to what lies around it, a list perhaps.
  virtual bool CanDrag() { return true; }
  virtual void InitDrag() {}
  // The drag is over; with success if something has taken it.
  virtual void Dropped(bool success) {}

 private:
  virtual void Begin(Object* preview) = 0;
  virtual void HoldOver(Object* target) = 0;
  virtual bool Drop() = 0;
  void Follow(const PointerEvent& event);
  void End(bool success);

  Ref<Object> preview;  // hidden; a copy of it is dragged
  Ref<Object> _copy;
  bool _isDragged = false;

  BOOST_DESCRIBE_CLASS(DragSource, (Component), (), (), (preview))
};

}  // namespace tidewheel
