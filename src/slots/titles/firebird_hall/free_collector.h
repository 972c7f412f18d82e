#pragma once

#include "engine/ui/graphics/text.h"
#include "slots/titles/common/motion/flight.h"

namespace tidewheel::firebird_hall {

// A place in the row: empty, or with the multiplier of a free spin, or with what that has won.
class PhoenixHallFreeCollectorSymbol : public Component {
 public:
  // Each shows 0.3 s later.
  TweenSequence SetFreeMultiplier(int multiplier);
  TweenSequence SetWin(int64_t win);
  void SetNotWin();
  void Restore();

 private:
  void SetState(const Ref<Object>& look);
  TweenSequence Turn(const Ref<Text>& label, std::string text, const Ref<Object>& look);

  Ref<Text> _mulText, _winText;
  Ref<Object> _default, _mul, _win;  // its looks

  BOOST_DESCRIBE_CLASS(PhoenixHallFreeCollectorSymbol, (Component), (), (),
                       (_mulText, _winText, _default, _mul, _win))
};

// The row of what hold and spin has collected, a place for each free spin. Of what finds no place, nothing
// shows.
class PhoenixHallFreeCollectorView : public Component {
 public:
  void Restore();                           // all are empty
  void BeginAgain() { _currentIndex = 0; }  // the first is in turn
  TweenSequence RenderFlipWithMul(int multiplier, Vector3 startPos);
  // The win flies to the label, where `action` follows, and back into its place.
  TweenSequence RenderWin(int64_t win, Handler<void()> action);
  void SetNotWin();
  void Resume(const Json& remainFreeMul);  // the first of these is in turn

 private:
  PhoenixHallFreeCollectorSymbol* InTurn() const;
  Handler<void()> Next() {
    return {*this, [this] { ++_currentIndex; }};
  }

  std::vector<Ref<PhoenixHallFreeCollectorSymbol>> _symbols;
  Ref<Object> _effect, _endPos;  // what flies, and to where
  legacy::Flight flight;
  size_t _currentIndex = 0;

  BOOST_DESCRIBE_CLASS(PhoenixHallFreeCollectorView, (Component), (), (),
                       (_symbols, _effect, _endPos, flight))
};

}  // namespace tidewheel::firebird_hall
