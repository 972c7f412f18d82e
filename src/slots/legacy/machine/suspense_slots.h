#pragma once

#include "slots/legacy/machine/classic_slots.h"

namespace tidewheel::legacy {

// A machine that makes the most of its scatters. While exactly one is missing, each reel lets the player
// wait, and those that have landed pulse; he may hurry that. Enough of them step forward at the end of the
// spin.
class SuspenseSlots : public ClassicSlots {
 public:
  TweenSequence RenderScatter(const Json& positions) override;

 protected:
  void Created() override;
  StopPlan PlanStops() const override;
  void OnReelStop(int reel) override;
  TweenSequence RenderSpinFinish() override;

 private:
  std::vector<Symbol*> LandedScatters() const;
  void ShowScatters(const std::vector<Symbol*>& scatters);
  void StopExpecting();

  std::string scatter = "S";
  Ref<Reel> _expected;  // now

  BOOST_DESCRIBE_CLASS(SuspenseSlots, (ClassicSlots), (), (), (scatter))
};

}  // namespace tidewheel::legacy
