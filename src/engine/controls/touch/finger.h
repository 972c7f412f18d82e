#pragma once

#include <vector>

#include "engine/controls/touch/pointer.h"
#include "engine/controls/touch/second_tap.h"

namespace tidewheel {

// A finger, or the mouse, and what it holds: the object that it has pressed, or the one that it drags.
//
// Who sees nothing happen presses again, and a little beside. That reaches the window, or the record of a
// list, that the first press has met, and others only while the first place is as it was: what has come
// since, the player can't have meant. A drag of that still counts.
class Finger {
 public:
  explicit Finger(int number) { _event.finger = number; }

  bool IsDown() const { return _isDown; }
  Vector2 Position() const { return _event.screen; }

  // `target` is the front-most object there.
  void Press(Vector2 at, Object* target);
  // Whether a press would reach it now.
  bool Reaches(Vector2 at, Object* target) const;
  void Move(Vector2 at);
  void Release(Vector2 at);
  // Lets go of all: nothing is clicked or dropped.
  void Cancel();
  // Another one is lifted now. Of two in one frame, only the first clicks on a window.
  void YieldTo(const Finger& other);
  // In each frame: what it holds may have been hidden, and what lies under it may have changed.
  void Follow();

 private:
  void GoTo(Vector2 at);
  Vector2 Point() const;
  void BeginDrag();
  void Click();
  void Drop();
  void LetGo();
  void EndDrag();
  void Hover(Object* target);

  // A window, or a list and its record. By its id: what has gone is not the same as nothing.
  struct Met {
    int object = 0;
    int record = 0;
    friend bool operator==(const Met&, const Met&) = default;
  };
  static Met WhatIs(Object* target);

  PointerEvent _event;
  bool _isDown = false;
  bool _isMouse = false;  // it shows where it is before it presses; a finger comes from nowhere
  double _pressedAt = 0;
  std::vector<Ref<Object>> _under;  // the target of the press and all above it, until a drag begins

  Ref<Object> _held;
  std::optional<Vector2> _grip;  // the point of the held object that was pressed
  std::vector<Ref<IPointerPress>> _pressed;
  Ref<Object> _dragged;
  std::vector<Ref<IPointerDrag>> _dragging;

  std::vector<Ref<Object>> _hovered;  // the innermost first
  bool _hasMoved = false;
  uint32_t _treeVersion = 0;

  Met _met;  // by its last press that counted
  double _metAt = -secondTap;
  int64_t _yieldsIn = -1;  // in this frame it clicks nothing
};

}  // namespace tidewheel
