#pragma once

#include <vector>

namespace tidewheel {

// How fast a finger moves something at the moment when it lets go.
class Speed {
 public:
  void Begin(float position, double time) { _steps.assign(1, {position, time}); }
  void Add(float position, double time);
  // What moved meanwhile without the finger doesn't count.
  void Shift(float way);
  // In units a second; 0 when it rested before.
  float At(double time) const;

 private:
  struct Step {
    float position;
    double time;
  };
  std::vector<Step> _steps;  // one a frame, only the last ones
};

}  // namespace tidewheel
