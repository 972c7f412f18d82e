#pragma once

#include "slots/legacy/machine/slots.h"

namespace tidewheel::twin_stars {

// The reels of either star. As long as each, from the left, lands a wild or a prize, their stops sound ever
// higher.
class TwinStarSlots : public legacy::Slots {
 public:
  int FreeMode = 0;  // of the spin that is played: 0 is normal play, and all beyond 1 the star mode

  TweenSequence RenderScatter(const Json& positions) override;
  legacy::StopPlan PlanStops() const override;

 private:
  void BeforeSpin() override;
  void OnReelStop(int reel) override;
  Steps CreateSpinRenderTasks() override;
  legacy::RenderTaskRef Next_RenderIfTransform();
  bool ContainsJackpot(const legacy::Reel& reel) const;

  bool transforms = false;  // cells of a result may become another symbol
  bool hasTwins = false;    // in the first free mode, the outer reels stop in pairs
  std::vector<std::string> jackpotSymbolsList{"W",   "WS",  "S1",   "S2",   "S3",     "S4",     "S5",   "S10",
                                              "S20", "S50", "S100", "S500", "SMAJOR", "SMINOR", "SMINI"};
  std::vector<Ref<legacy::Symbol>> _greeting;  // since their reels stopped

  BOOST_DESCRIBE_CLASS(TwinStarSlots, (legacy::Slots), (), (), (transforms, hasTwins, jackpotSymbolsList))
};

}  // namespace tidewheel::twin_stars
