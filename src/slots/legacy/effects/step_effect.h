#pragma once

#include "slots/legacy/machine/symbol.h"

namespace tidewheel::legacy {

// A look made of steps. As a rule it repeats them, or keeps what they have come to, until somebody completes
// it; then it puts back what it has changed.
class StepEffect : public SymbolEffect {
 public:
  TweenSequence Render(const Json& data = {}) override;

 protected:
  virtual void AddSteps(const TweenSequence& steps) = 0;
  enum class Then {
    Repeat,
    Hold,
    PutBack,  // it ends by itself
    Leave     // the same, but what it has changed stays so
  };
  virtual Then AfterSteps() const { return Loop ? Then::Repeat : Then::Hold; }

  double Part(double part) const { return SecondsForOneLoop * part; }  // of a loop, in seconds

  BOOST_DESCRIBE_CLASS(StepEffect, (SymbolEffect), (), (), ())
};

}  // namespace tidewheel::legacy
