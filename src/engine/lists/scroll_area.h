#pragma once

#include <optional>

#include "engine/controls/touch/pointer.h"
#include "engine/lists/glide.h"
#include "engine/lists/speed.h"
#include "engine/object/scene_event.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel {

enum class ScrollEnd { Start, End };
BOOST_DESCRIBE_ENUM(ScrollEnd, Start, End)

// Shows a part of its content, which players move with a finger or the wheel. Let go, it glides on; at its
// ends it gives way a little and comes back. Of several around each other, the innermost takes the moves
// along its own direction.
//
// Scenes give its object a mask, and a graphic, however invisible, for fingers between what lies on the
// content:
//
//   {"name": "Rules", "Image": {"color": "#00000000"}, "Mask": {}, "ScrollArea": {"content": "Content"},
//    "children": [{"name": "Content", "VerticalLayout": {"fitHeight": true}, "children": […]}]}
//
// Positions are units from the start: the left end, or the top. A pull beyond an end is below 0 or above the
// range.
class ScrollArea : public Component, public IPointerDrag, public IPointerWheel {
 public:
  bool IsHorizontal() const { return horizontal; }
  Axis Direction() const { return horizontal ? Axis::X : Axis::Y; }
  Object* Content() const { return content.Get(); }

  float Position() const { return _glide.position; }
  // At once; whatever else moves it stops. From beyond an end it comes back by itself.
  void SetPosition(float position);
  // The last position at which it can rest; 0 when all of the content is in view.
  float Range() const;
  // The position as a part of the range: 0 at the start, 1 at the end.
  float Fraction() const;
  void SetFraction(float fraction);
  // In real time. It ends early when a finger touches the area, or something else moves it.
  Tween ScrollTo(float position, double seconds);
  // Leaves it where it is.
  void Stop();

  float ViewSize() const { return Along(GetObject().Size(), Direction()); }
  float ContentSize() const { return content ? Along(content->Size(), Direction()) : 0; }

  // By a finger.
  bool IsDragged() const { return _drag && _drag->isHeld; }
  // In any way.
  bool IsScrolling() const { return IsDragged() || _easing.IsActive() || !_glide.IsAtRest(Range()); }

  // The position, once a frame while it changes, and again when it has come to rest.
  SceneEvent<float>& Scrolled() { return scrolled; }
  SceneEvent<>& DragStarted() { return dragStarted; }
  SceneEvent<>& DragFinished() { return dragFinished; }
  // Let go after a pull beyond an end by at least `pullLength`, or wheeled on there: the sign to load more.
  SceneEvent<ScrollEnd>& PulledBeyond() { return pulledBeyond; }

  bool Touched(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) override;
  void DragBegun(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent& event) override;
  void Wheeled(const PointerEvent& event, Vector2 notches) override;

 protected:
  void Created() override { Go(Position()); }
  void Disabled() override;
  void LateUpdate() override;
  // The position has changed, or may have.
  virtual void Moved() {}
  // A finger has let go of it, moving it at this speed.
  virtual void LetGo(float speed) { _glide.velocity = speed; }
  // The wheel was turned, towards the end or back.
  virtual void Roll(float notches);
  // The content has grown or shrunk before what is in view: that keeps its place on the screen.
  void Shift(float way);

  bool horizontal = false;
  Ref<Object> content;

 private:
  struct Drag {
    int finger;
    float at = 0;                  // where the finger is
    float from = 0, position = 0;  // where it took hold, and of which position, as that is without ends
    bool isHeld = true;
  };
  std::optional<float> PlaceOf(Vector2 screen) const;
  void Go(float position);
  void TakeHold();
  void LayOut();

  float pullLength = 50;
  SceneEvent<float> scrolled;
  SceneEvent<> dragStarted, dragFinished;
  SceneEvent<ScrollEnd> pulledBeyond;

  Glide _glide;
  std::optional<Drag> _drag;
  Speed _finger;
  Tween _easing;
  float _from = 0, _to = 0;  // of what is being eased
  bool _isWheeled = false;
  uint32_t _treeVersion = 0;

  float _told = 0, _speed = 0;  // as of the last frame
  bool _wasScrolling = false;

  BOOST_DESCRIBE_CLASS(ScrollArea, (Component), (SetPosition, SetFraction, Stop), (horizontal, content),
                       (pullLength, scrolled, dragStarted, dragFinished, pulledBeyond))
};

}  // namespace tidewheel
