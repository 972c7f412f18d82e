#pragma once

#include "slots/legacy/machine/slots.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::first_snow {

// Doors that open on one symbol, and a middle reel that is nudged until all of a tall wild is seen.
class LuckyDoorsSlots : public legacy::Slots {
  void RenderInitial(const legacy::Layout& layout) override;
  TweenSequence RenderBeforeResult() override;
  Steps CreateSpinRenderTasks() override;
  legacy::RenderTaskRef Next_RenderMystery();
  legacy::RenderTaskRef Next_RenderMove();

  legacy::CountingPanel _luckyForecast;

  BOOST_DESCRIBE_CLASS(LuckyDoorsSlots, (legacy::Slots), (), (), (_luckyForecast))
};

}  // namespace tidewheel::first_snow
