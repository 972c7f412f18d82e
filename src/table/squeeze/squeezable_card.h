#pragma once

#include <deque>

#include "engine/controls/touch/pointer.h"
#include "engine/inject/injected.h"
#include "net/channel/action_cable_game_client.h"
#include "table/squeeze/paper.h"

namespace tidewheel::table {

// Beside a Paper: a large copy of a card that lies face down.
class SqueezableCard : public Component {
 public:
  int cardIndex = 0;  // among those that are squeezed together

  Paper& GetPaper() const { return *GetObject().Get<Paper>(); }
  // It has come to its place, in its full size; until then it lies flat.
  void Arrive() { _hasArrived = true; }

 protected:
  bool _hasArrived = false;

 private:
  BOOST_DESCRIBE_CLASS(SqueezableCard, (Component), (), (), ())
};

// The one that somebody else squeezes. It shows one of his frames in each of its own.
class PassiveSqueezableCard : public SqueezableCard {
 public:
  void AddFrames(const Json& data);

 private:
  void Update() override;

  std::deque<SqueezeFrame> _frames;

  BOOST_DESCRIBE_CLASS(PassiveSqueezableCard, (SqueezableCard), (), (), ())
};

// The one that the player peels open by a corner. Let go, it springs back; nearly open, it flips by itself.
// Every frame in which it moves is sent to the table, once a second.
class ActiveSqueezableCard : public SqueezableCard, public IPointerPress, public IPointerDrag {
 public:
  enum class PaperState { Normal, Rotating, Dragging, Restoring, Flipping, AutoFlipping, Flipped };
  PaperState State() const { return _state; }

  // Only while it lies flat: a quarter to the right; open, upwards.
  void Rotate();
  void AutoFlip();
  // Flat and upright again.
  void Reset();

  void PointerPressed(const PointerEvent& event) override;
  void PointerReleased(const PointerEvent&) override { _isPressed = false; }
  void Dragged(const PointerEvent& event) override;
  void DragEnded(const PointerEvent&) override { _isDragged = _isPressed = false; }

 private:
  void Started() override;
  void Update() override;
  bool LiesFlat() const { return _hasArrived && _state == PaperState::Normal; }
  Vector2 InWorld(const PointerEvent& event) const;
  Vector2 CornerBehind(Vector2 way) const;
  void Lift(Vector2 corner, PaperState state);
  void Turn();
  void Drag();
  void Restore();
  bool BeginsToFlip();
  void Flip();
  void Record();

  float restoreSpeed = 1, flipSpeed = 1;  // units of the world in a frame
  float rotateSpeed = 180;                // degrees in a frame, for each second of a fixed step
  Injected<net::ActionCableGameClient> _channel;

  PaperState _state = PaperState::Normal;
  SqueezeFrame _now;
  Json _unsent = Json::Array();
  bool _isPressed = false, _isDragged = false;
  Vector2 _clickedPos, _mousePos;
  Vector2 _startPos, _flipTargetPos;
  Vector3 _flipCorrectionTranslate;
  float _turnLeft = 0;

  BOOST_DESCRIBE_CLASS(ActiveSqueezableCard, (SqueezableCard), (Rotate, AutoFlip, Reset), (),
                       (restoreSpeed, flipSpeed, rotateSpeed, _channel))
};

}  // namespace tidewheel::table
