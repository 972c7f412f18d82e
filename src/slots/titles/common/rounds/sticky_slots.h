#pragma once

#include "slots/legacy/machine/slots.h"

namespace tidewheel::legacy {

// A machine whose results have "rounds": in each, the "sticky_symbols" stay in their cells, and the reels
// that have a "respin" turn again and land on it. A round that turns no reel goes on at once.
class StickyRoundSlots : public Slots {
 protected:
  static bool IsRespinValid(const Layout& respin);  // whether any reel turns
  Json Round(int round) const { return Data()["rounds"][round]; }

  void RenderRoundWinSymbols(const TweenSequence& sequence, int round) override;
  TweenSequence RenderRespin(int round) override;
  void RenderRespinResult(int round, core::Resume resume) override;
  TweenSequence RenderSpinFinish() override;  // none without rounds

  BOOST_DESCRIBE_CLASS(StickyRoundSlots, (Slots), (), (), ())
};

// Its rounds also have "collect_symbols", and may land half a cell lower.
class StickyWinSlots : public StickyRoundSlots {
 protected:
  void RenderRoundWinSymbols(const TweenSequence& sequence, int round) override;
  void RenderRespinResult(int round, core::Resume resume) override;

  BOOST_DESCRIBE_CLASS(StickyWinSlots, (StickyRoundSlots), (), (), ())
};

// Each of its spins ends with a short rest.
class MegaStickySlots : public StickyRoundSlots {
  TweenSequence RenderSpinFinish() override;

  BOOST_DESCRIBE_CLASS(MegaStickySlots, (StickyRoundSlots), (), (), ())
};

}  // namespace tidewheel::legacy
