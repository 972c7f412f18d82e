#pragma once

#include "engine/ui/sorted.h"
#include "slots/legacy/effects/step_effect.h"

// A symbol that sticks lies over its neighbours. These two go by all of it that has a place of its own in the
// order of drawing when they are created: its canvas, its pictures in the world.
namespace tidewheel::legacy {

// Raises them by one, each time.
class PushUpStickyLayerEffect : public StickyEffect {
 public:
  void RenderStickyEffect() override;

 private:
  void Created() override;

  std::string _audioName;
  std::vector<Ref<Sorted>> _parts;

  BOOST_DESCRIBE_CLASS(PushUpStickyLayerEffect, (StickyEffect), (), (), (_audioName))
};

// Puts them back. Its tag is "clear_floating": under "reset", it would take the raise back a frame later.
class ResetLayerEffect : public StepEffect {
  void Created() override;
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Leave; }

  std::vector<std::pair<Ref<Sorted>, int>> _orders;

  BOOST_DESCRIBE_CLASS(ResetLayerEffect, (StepEffect), (), (), ())
};

}  // namespace tidewheel::legacy
