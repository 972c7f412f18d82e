#pragma once

#include "slots/legacy/machine/slots.h"

// Machines that let the player wait for scatters, by the two rules of stop_plan.h.
namespace tidewheel::legacy {

// Marks the reel that he waits for, from when the one before it has landed until the next one has.
class ScatterSlots : public Slots {
 protected:
  void BeforeSpin() override;
  void OnReelStop(int reel) override;
  // What the plan goes by. A title may leave reels out of it.
  virtual std::vector<ReelOutlook> GetOutlook() const { return Outlook(reels, scatters); }

  ScatterNames scatters{{"S"}};
  Ref<Object> scatterReelIndicator;  // beside the reels; there may be none

  BOOST_DESCRIBE_CLASS(ScatterSlots, (Slots), (), (scatters, scatterReelIndicator), ())
};

// They count in an unbroken run from the first reel. The wait begins with "star_reel_spin".
class TreasureSlots : public ScatterSlots {
 protected:
  StopPlan PlanStops() const override { return PlanScatterRun(GetOutlook(), Times(), run); }
  void OnReelStop(int reel) override;

  ScatterRun run;

  BOOST_DESCRIBE_CLASS(TreasureSlots, (ScatterSlots), (), (run), ())
};

// They count wherever they land. Its reels are OneScatterReels, and see to the sounds.
class ScatterCountSlots : public ScatterSlots {
 public:
  RenderTaskRef RenderSpinAsync(const Json& spinData) override;
  void SetResult(const Layout& result) override;

 protected:
  StopPlan PlanStops() const override { return PlanScatterCount(GetOutlook(), Times()); }
  // Tells the reels what they are about to land.
  virtual void SetReelScatterExpect();

  BOOST_DESCRIBE_CLASS(ScatterCountSlots, (ScatterSlots), (), (), ())
};

}  // namespace tidewheel::legacy
