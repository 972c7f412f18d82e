#pragma once

#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/rounds/sticky_slots.h"

namespace tidewheel::legacy {

// Symbols stick where they lie, and light up their reel. A round may also win, and then tells of special
// symbols before its reels turn again. How reels blink and lines are drawn is up to the parts beside it
// (win_parts.h).
class ClassicStickyWinSlots : public StickyRoundSlots {
 public:
  void Spin() override;

 protected:
  void Created() override;
  Steps CreateSpinRenderTasks() override;
  void RenderRoundWinSymbols(const TweenSequence& sequence, int round) override;
  TweenSequence RenderRespin(int round) override;
  void RenderRespinResult(int round, core::Resume resume) override;
  TweenSequence RenderSticky(const Json& positions) override;
  virtual void RenderSpecial(const Json& positions);

 private:
  void HideEffects();

  Objects reelEffects;   // of each reel, while a symbol sticks there; the last ones may be missing
  Objects slotsEffects;  // while any does
  bool _isSticky = false;

  BOOST_DESCRIBE_CLASS(ClassicStickyWinSlots, (StickyRoundSlots), (), (), (reelEffects, slotsEffects))
};

}  // namespace tidewheel::legacy
