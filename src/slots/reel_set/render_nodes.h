#pragma once

#include "engine/inject/injected.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/reel_set/single_slots.h"

// The nodes that show a plain result, in the order in which they have to stand.
namespace tidewheel::slots {

// Gives each reel its column of "result".
class SingleSlotsSetResultNode : public SingleSlotsResultRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override;

  BOOST_DESCRIBE_CLASS(SingleSlotsSetResultNode, (SingleSlotsResultRenderNode), (), (), ())
};

// Stops the reels that still spin, as the fast mode says, and ends 0.8 s after the last has come to rest.
// Hurried, it snaps them, and ends as soon as they rest.
class SingleSlotsStopRenderNode : public SingleSlotsResultRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override;

 private:
  void Created() override;

  InjectedIfBound<IFastSpinManager> _fastSpinManager;
  FastMode _fastMode = 0;

  BOOST_DESCRIBE_CLASS(SingleSlotsStopRenderNode, (SingleSlotsResultRenderNode), (), (), (_fastSpinManager))
};

// The symbols on "lines" render "winning", until a node before the next spin stops that.
class SingleSlotsWinningRenderNode : public SingleSlotsResultRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override;

  BOOST_DESCRIBE_CLASS(SingleSlotsWinningRenderNode, (SingleSlotsResultRenderNode), (), (), ())
};

}  // namespace tidewheel::slots
