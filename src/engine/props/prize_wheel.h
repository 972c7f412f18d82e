#pragma once

#include <optional>
#include <vector>

#include "engine/object/scene_event.h"
#include "engine/tween/tween.h"

namespace tidewheel {

// One of the prizes on a wheel.
class PrizeWheelElement : public Component {
 public:
  int weight = 1;  // how likely it is when the wheel may land anywhere

  BOOST_DESCRIBE_CLASS(PrizeWheelElement, (Component), (weight), (), ())
};

// A wheel that speeds up, runs out, and comes to rest with one of its prizes under the selector. The prizes
// are the children of its board that have a PrizeWheelElement: at rest the first is at the top, and the
// others follow clockwise, each with its own upper side outwards.
//
//   {"name": "Wheel", "PrizeWheel": {"board": "Board", "selector": "Pointer", "radius": 180},
//    "children": […]}
class PrizeWheel : public Component {
 public:
  // Puts the prizes around the board: it does so when it is created, and is told to when they have changed.
  void ApplyLayout();
  int Count() const { return static_cast<int>(_elements.size()); }
  Object& Element(int index) const { return _elements.at(index)->GetObject(); }
  int Selected() const;  // the one that is under the selector now

  // To this prize, or to any by their weights; ends when it is there. While it spins, that spin is given.
  // Throws std::out_of_range when there is no such prize.
  Tween Spin(std::optional<int> index = {});
  bool IsSpinning() const { return _spin.IsActive(); }
  void SetClockwise(bool value) { clockwise = value; }
  // At once back to where it began. A spin that is under way ends without a prize.
  void Reset();

  SceneEvent<>& SpinStarted() { return spinStarted; }
  SceneEvent<int>& SpinFinished() { return spinFinished; }
  // Each divider that passes the selector: that of an index lies between this prize and the next.
  SceneEvent<int>& KnotPassed() { return knotPassed; }

 private:
  void Created() override { ApplyLayout(); }
  int DrawByWeight() const;
  void Turn(double to);
  void Flick(bool isClockwise);

  Ref<Object> board;
  Ref<Object> selector;     // is flicked by each divider; there may be none
  float selectorAngle = 0;  // where that stands: degrees from the top, clockwise
  float radius = 0;         // how far from the middle the prizes lie
  bool clockwise = true;
  int turns = 5;  // whole ones, besides the way to the prize
  float seconds = 6;
  SceneEvent<> spinStarted;
  SceneEvent<int> spinFinished, knotPassed;

  std::vector<Ref<PrizeWheelElement>> _elements;
  double _at = 0;  // the prize under the selector, with its fraction, counted on through all turns
  Tween _spin, _flick;

  BOOST_DESCRIBE_CLASS(PrizeWheel, (Component), (ApplyLayout, Reset), (),
                       (board, selector, selectorAngle, radius, clockwise, turns, seconds, spinStarted,
                        spinFinished, knotPassed))
};

}  // namespace tidewheel
