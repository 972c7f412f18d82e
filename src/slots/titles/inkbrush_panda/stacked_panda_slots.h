#pragma once

#include "slots/kit/scatter_slots.h"
#include "slots/titles/common/modes/strips.h"

namespace tidewheel::inkbrush_panda {

// Its strips are told by the next result, whose stacked symbol rolls by in long rows. What it wins comes with
// an event of its own: see PerformWinningLines.
class StackedPandaSlots : public legacy::ScatterSlots {
 public:
  // For the coming spin. All reels but the first have the stacked symbol together.
  void SetNextSpinSymbolWeights(const std::string& stackSymbol, const std::vector<int>& stackReels);

  // All lines at once, which the player may hurry; then one after the other and all again, until the next
  // show or spin. Each has "positions" and a "multiplier".
  slots::RenderTaskRef PerformWinningLines(const Json& lines);
  Task<> PerformScatter(Json positions);
  // These stand out from the mist, until StopWinRendering.
  void ShowAlone(const std::vector<legacy::Symbol*>& symbols);
  void StopWinRendering() override;

 protected:
  Steps CreateSpinRenderTasks() override { return {Step(&StackedPandaSlots::Next_RenderResult)}; }
  legacy::StopPlan PlanStops() const override;
  void OnReelStop(int reel) override;
  void OnExpectationBegin() override;
  void OnExpectationEnd() override;

 private:
  void ShowLines(const std::vector<Json>& lines);

  std::vector<legacy::StripRule> strips;
  Ref<legacy::Reel> _hurried;
  float _usualStep = 0;
  Tween _lines;

  BOOST_DESCRIBE_CLASS(StackedPandaSlots, (legacy::ScatterSlots), (), (), (strips))
};

}  // namespace tidewheel::inkbrush_panda
