#pragma once

#include "slots/legacy/machine/slots.h"

// Machines that let the player wait for scatters, by the two rules of stop_plan.h.
namespace tidewheel::legacy {

class ScatterSlots : public Slots {
 protected:
  // What the plan goes by. A title may leave reels out of it.
  virtual std::vector<ReelOutlook> GetOutlook() const { return Outlook(reels, scatters); }

  ScatterNames scatters{{"S"}};

  BOOST_DESCRIBE_CLASS(ScatterSlots, (Slots), (), (scatters), ())
};

// They count in an unbroken run from the first reel. The wait begins with "star_reel_spin".
class TreasureSlots : public ScatterSlots {
 protected:
  StopPlan PlanStops() const override { return PlanScatterRun(GetOutlook(), Times(), run); }
  void OnExpectationBegin() override;

  ScatterRun run;

  BOOST_DESCRIBE_CLASS(TreasureSlots, (ScatterSlots), (), (run), ())
};

// Scatters that count by themselves, beside those of other kinds. They sound so as they land, as long as
// enough of them may come.
struct ScatterKind : ScatterNames {
  std::string sound;
};
BOOST_DESCRIBE_STRUCT(ScatterKind, (ScatterNames), (sound))

// They count wherever they land. Its reels are OneScatterReels, and see to the sounds.
class ScatterCountSlots : public ScatterSlots {
 public:
  RenderTaskRef RenderSpinAsync(const Json& spinData) override;
  void SetResult(const Layout& result) override;

 protected:
  StopPlan PlanStops() const override { return PlanScatterCounts(GetOutlooks(), Times()); }
  std::vector<std::vector<ReelOutlook>> GetOutlooks() const;  // for each kind
  // Tells the reels what they are about to land.
  virtual void SetReelScatterExpect();

  std::vector<ScatterKind> kinds;  // none: there are only `scatters`

  BOOST_DESCRIBE_CLASS(ScatterCountSlots, (ScatterSlots), (), (kinds), ())
};

}  // namespace tidewheel::legacy
