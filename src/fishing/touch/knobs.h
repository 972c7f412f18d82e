#pragma once

#include "engine/controls/touch/pointer.h"

namespace tidewheel::fishing {

// The knob of a switch for the music (btnID 1) or the effects (2). It slides to the right when that is on.
class btn_move : public Component, public IPointerPress {
 private:
  void Started() override;
  void PointerPressed(const PointerEvent& event) override;
  Task<> SlideAsync();
  void PlaceAt(float x);

  int btnID = 0;
  float delayTime = 0;
  bool _isOn = true;
  Task<> _slide;

  BOOST_DESCRIBE_CLASS(btn_move, (Component), (), (), (btnID, delayTime))
};

// The knob of a joystick: it follows the finger within a circle, and springs back.
class UI_DirectController : public Component, public IPointerDrag {
 public:
  // From where it rests.
  Vector2 Direction() const { return _direction; }
  // From 0 to 1, at the circle.
  float Strength() const { return _direction.Length() / CircleRadius; }

 private:
  void Created() override { _origin = GetObject().LocalPosition(); }
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent&) override { MoveTo({}); }
  void MoveTo(Vector2 direction);

  float CircleRadius = 10;
  Vector3 _origin;
  Vector2 _direction;

  BOOST_DESCRIBE_CLASS(UI_DirectController, (Component), (), (), (CircleRadius))
};

}  // namespace tidewheel::fishing
