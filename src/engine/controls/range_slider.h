#pragma once

#include "engine/controls/control.h"
#include "engine/object/scene_event.h"

namespace tidewheel {

// Whole numbers from one to another, set by two handles that can't pass each other. A finger takes the one
// that is nearer.
class RangeSlider : public Control, public IPointerClick, public IPointerDrag {
 public:
  RangeSlider() { pressedZoom = 1; }

  int GetLower() const { return lower; }
  int GetUpper() const { return upper; }
  // Tells of it if that is a change, as the player's hand does. Both stay within the limits.
  void SetValues(int from, int to);
  void SetLimits(int least, int most);
  SceneEvent<>& ValuesChanged() { return changed; }

  void PointerPressed(const PointerEvent& event) override;
  void PointerClicked(const PointerEvent& event) override { Dragged(event); }
  // Moves across it are left to what it lies in.
  bool WantsDrag(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;

 private:
  enum class Handle { Either, Lower, Upper };

  void Created() override { SetValues(lower, upper); }
  std::optional<float> ValueAt(Vector2 screen) const;
  void Stretch(Object& object, int from, int to) const;

  int min = 0, max = 100, lower = 0, upper = 100;
  Ref<Object> lowerHandle, upperHandle;  // they move within their parent, from left to right
  Ref<Object> fill;                      // between them; may be missing
  SceneEvent<> changed;
  Handle _taken = Handle::Either;

  BOOST_DESCRIBE_CLASS(RangeSlider, (Control), (), (),
                       (min, max, lower, upper, lowerHandle, upperHandle, fill, changed))
};

}  // namespace tidewheel
