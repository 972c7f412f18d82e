#pragma once

#include "engine/controls/control.h"
#include "engine/object/scene_event.h"

namespace tidewheel {

// Where a slider has its highest value.
enum class SliderEnd { Right, Left, Top, Bottom };
BOOST_DESCRIBE_ENUM(SliderEnd, Right, Left, Top, Bottom)

// A value that is set by dragging its handle, or by touching a place. Also shows progress, closed to players.
class Slider : public Control, public IPointerClick, public IPointerDrag {
 public:
  Slider() { pressedZoom = 1.15f; }

  float GetValue() const { return value; }
  // Tells of it if that is a change, as the player's hand does. It always stays in the range.
  void SetValue(float to);
  // The same, but nobody is told.
  void SetSilently(float to) { Put(to); }
  float GetMax() const { return max; }
  void SetRange(float least, float most);
  void SetWhole(bool value);

  SceneEvent<float>& ValueChanged() { return changed; }

  void PointerPressed(const PointerEvent& event) override;
  void PointerClicked(const PointerEvent& event) override { Follow(event); }
  // Moves across it are left to what it lies in.
  bool WantsDrag(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override { Follow(event); }

 private:
  void Created() override;
  bool IsUpright() const { return end == SliderEnd::Top || end == SliderEnd::Bottom; }
  bool IsReversed() const { return end == SliderEnd::Left || end == SliderEnd::Bottom; }
  float Part() const;
  std::optional<float> PartAt(Vector2 screen) const;
  void Follow(const PointerEvent& event);
  bool Put(float to);
  void Show();

  float min = 0, max = 1, value = 0;
  bool whole = false;
  SliderEnd end = SliderEnd::Right;
  // Each follows the value within its parent: the one grows, or is a picture that is filled; the other moves.
  Ref<Object> fill, handle;
  SceneEvent<float> changed;

  float _grip = 0;  // from where the handle stands to where it was taken

  BOOST_DESCRIBE_CLASS(Slider, (Control), (SetValue), (),
                       (min, max, value, whole, end, fill, handle, changed))
};

}  // namespace tidewheel
