/*
 * Builds a look's sequence: the subclass adds its steps, AfterSteps picks the ending, and
 * RenderRestore runs on completion, except after Leave.
 */
#include "slots/legacy/effects/step_effect.h"

namespace tidewheel::legacy {

TweenSequence StepEffect::Render(const Json&) {
  TweenSequence steps = MakeSequence();
  AddSteps(steps);
  Then then = AfterSteps();
  if (then == Then::Repeat) steps.SetLoops(untilCompleted);
  if (then == Then::Hold) steps.Wait(untilCompleted);
  if (then != Then::Leave) steps.OnComplete({*this, [this] { RenderRestore(); }});
  return steps;
}

}  // namespace tidewheel::legacy
