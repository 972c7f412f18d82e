#pragma once

#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// A machine that makes the most of its scatters. While exactly one is missing, each reel lets the player
// wait, and those that have landed pulse; he may hurry that. Enough of them step forward at the end of the
// spin.
class SuspenseSlots : public Slots {
 public:
  TweenSequence RenderScatter(const Json& positions) override;

 protected:
  StopPlan PlanStops() const override;
  void OnExpectationBegin() override;
  void OnExpectationEnd() override;
  TweenSequence RenderSpinFinish() override;

 private:
  std::vector<Symbol*> LandedScatters() const;
  void ShowScatters(const std::vector<Symbol*>& scatters);

  std::string scatter = "S";

  BOOST_DESCRIBE_CLASS(SuspenseSlots, (Slots), (), (), (scatter))
};

}  // namespace tidewheel::legacy
