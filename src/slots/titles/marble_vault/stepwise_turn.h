#pragma once

#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::marble_vault {

// Turns an object from one place to the next until a step reaches the one that is asked for. The first step
// sets off slowly, that last one arrives slowly, and all between are even.
struct StepwiseTurn {
  Ref<Object> object;
  double seconds;                 // of a step
  std::function<float()> next;    // goes on to the following place, and gives its angle
  std::function<bool()> isThere;  // whether that is the last one; not asked of the first

  TweenSequence Play() const {
    TweenSequence turning = MakeSequence();
    AppendStep(turning, true);
    return turning;
  }

 private:
  void AppendStep(const TweenSequence& turning, bool isFirst) const {
    turning.Append([turn = *this, turning, isFirst] {
      const float angle = turn.next();
      const bool isLast = !isFirst && turn.isThere();
      turning.Append(TweenRotation(turn.object, Quaternion::FromAngles({0, 0, angle}), turn.seconds)
                         .SetEase(isFirst  ? Ease::InSine
                                  : isLast ? Ease::OutSine
                                           : Ease::Linear));
      if (!isLast) turn.AppendStep(turning, false);
    });
  }
};

}  // namespace tidewheel::marble_vault
