#pragma once

#include "engine/tween/sequence.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/motion/light_way.h"

namespace tidewheel::legacy {

// How long a step of a light takes.
struct LightStep {
  double dark = 0;  // before the light is there
  double lit = 0;   // on its place
};

// A light that runs over places of a scene and stays on the last one of its way. A place is lit as the fields
// that are set say.
class RunningLight : public Component {
 public:
  int PlaceCount() const { return static_cast<int>(places.size()); }
  int Place() const { return _place; }  // where it is, or was last; 0 at first

  // Ends with the last step's time. `pace` gets the number of each step, from 1, and how many there are. What
  // isn't among the places isn't lit.
  //
  //   light->Run(WayAround(20, light->Place(), 5, 100),
  //              [](int step, int steps) { return LightStep{0, 0.03}; });
  TweenSequence Run(const std::vector<int>& way, const std::function<LightStep(int step, int steps)>& pace);
  // Stops it, and no place is lit.
  void PutOut();

 private:
  void Created() override;
  void Disabled() override { PutOut(); }
  void Light(int place, bool isEnd);
  void Leave();
  void Grow(Vector3 to, double seconds);

  Objects places;
  Ref<Object> frame;  // lies on the place that is lit
  Objects marks;      // one for each place, seen while that is lit
  float scale = 1;    // of the place that is lit, which then lies over the others
  float growSeconds = 0, shrinkSeconds = 0;
  std::string stepSound, endSound;

  Tween _run;
  int _place = 0;
  bool _isLit = false;
  size_t _index = 0;             // of the lit place among its siblings, before it came to lie over them
  std::vector<Vector3> _scales;  // of the places at rest

  BOOST_DESCRIBE_CLASS(RunningLight, (Component), (PutOut), (),
                       (places, frame, marks, scale, growSeconds, shrinkSeconds, stepSound, endSound))
};

}  // namespace tidewheel::legacy
