#pragma once

#include "engine/ui/graphics/text.h"
#include "slots/legacy/machine/slots.h"

namespace tidewheel::twin_stars {

// The event "jackpot": behind a curtain the reels go dark, its cells become their prizes, and a spark flies
// from each to the counter.
class TwinStarJackpotShow : public Component {
 public:
  // Throws, before anything shows, when the event's lists are missing or don't fit each other.
  TweenSequence RenderJackpot(const Json& theEvent);

 private:
  TweenSequence RenderTransition(const slots::Positions& cells, bool isBeginning);
  void Reveal(core::IntVector2 cell, const std::string& name);
  void Collect(core::IntVector2 cell);

  Ref<legacy::Slots> _slots;
  Ref<Object> _jackpotMask, _transitionPanel, _jackpotEffect, _jackpotCollectEffect;
  Ref<Text> _jackpotWinResult;  // its parent is the panel
  std::vector<std::string> jackpots{"SMAJOR", "SMINOR", "SMINI", "SMEGA", "SSUPER", "SGRAND"};
  Injected<slots::GameDataSource> DataSource;

  BOOST_DESCRIBE_CLASS(TwinStarJackpotShow, (Component), (), (),
                       (_slots, _jackpotMask, _transitionPanel, _jackpotEffect, _jackpotCollectEffect,
                        _jackpotWinResult, jackpots, DataSource))
};

}  // namespace tidewheel::twin_stars
