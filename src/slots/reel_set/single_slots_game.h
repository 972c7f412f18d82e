#pragma once

#include "engine/object/context.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/reel_set/single_slots.h"

namespace tidewheel::slots {

// Lets bets be played on a reel set: what a spin looks like is up to the nodes of that. It stands before
// slots/game in its scene. A title with more to it derives from this.
class SingleSlotsGame : public Component, public Installer, public ISlotsGame {
 public:
  void Install(Container& scene) override;

  void SetFastMode(FastMode) override {}  // the stop node follows it
  void Initialize(const SpinResult& last) override { slots->RenderInitial(last.SlotsLayout()); }
  Task<> StartSpinAsync() override;
  RenderTaskRef RenderSpinAsync(const Json& spinEvent) override { return slots->RenderResult(spinEvent); }
  Task<> LandAsync() override { return slots->LandAsync(); }

 protected:
  Ref<SingleSlots> slots;

  BOOST_DESCRIBE_CLASS(SingleSlotsGame, (Component), (), (slots), ())
};

}  // namespace tidewheel::slots
