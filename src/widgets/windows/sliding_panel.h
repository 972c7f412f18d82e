#pragma once

#include "engine/controls/button.h"
#include "engine/stream/property.h"

namespace tidewheel::widgets {

// The side of the screen that a panel comes from.
enum class SlideSide { Left, Top, Right };
BOOST_DESCRIBE_ENUM(SlideSide, Left, Top, Right)

// A panel that slides in over all windows, and out again when the player taps beside it. Its object has a
// canvas. While the panel is out, it is hidden.
class SlidingPanel : public Component {
 public:
  void SlideIn() { Go(true); }
  void SlideOut() { Go(false); }
  void Slide() { Go(!_isIn.Current()); }

  // From the moment when it sets off.
  const ReadOnlyProperty<bool>& IsIn() const { return _isIn; }

 private:
  void Created() override;
  void Go(bool isIn);
  Vector2 PlaceOutside() const;

  Ref<Object> container;  // it is in at the position 0
  Ref<Button> dimmer;     // may be missing
  SlideSide side = SlideSide::Left;
  Ease easeIn = defaultEase, easeOut = defaultEase;

  Property<bool> _isIn;
  Tween _slide;
  Subscription _onTop;

  BOOST_DESCRIBE_CLASS(SlidingPanel, (Component), (SlideIn, SlideOut, Slide), (),
                       (container, dimmer, side, easeIn, easeOut))
};

}  // namespace tidewheel::widgets
