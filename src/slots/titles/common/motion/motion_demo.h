#pragma once

#include "slots/titles/common/motion/flight.h"
#include "slots/titles/common/motion/running_light.h"

namespace tidewheel::legacy {

// Plays the pieces of this folder in the kit's gallery.
class MotionDemo : public Component {
 public:
  void RunAround(int end);
  void RunAtRandom(int end);
  void Fly(int place) { flight.Fly(prizes.at(place), target->Position()); }

 private:
  Ref<RunningLight> light;
  Flight flight;
  Objects prizes;
  Ref<Object> target;

  BOOST_DESCRIBE_CLASS(MotionDemo, (Component), (RunAround, RunAtRandom, Fly), (),
                       (light, flight, prizes, target))
};

}  // namespace tidewheel::legacy
