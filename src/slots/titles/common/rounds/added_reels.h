#pragma once

#include "slots/kit/reel_layouts.h"

namespace tidewheel::legacy {

// A machine whose results have "rounds", each with the names for an "add_reel": the board slides aside, and
// one of the extra reels comes into view, turns and lands. Then its "win_symbols" show. At the end the board
// slides back.
//
// Its `reels` are listed, or the extra ones count among them; and its win stage lies on the board.
class AddReelSlots : public Slots {
 public:
  RenderTaskRef RenderSpinAsync(const Json& spinData) override;

 protected:
  void Started() override { _originX = board->LocalPosition().x; }
  void RenderRoundWinSymbols(const TweenSequence& sequence, int round) override;
  TweenSequence RenderRespin(int round) override;
  void RenderRespinResult(int round, core::Resume resume) override;
  TweenSequence RenderSpinFinish() override;

 private:
  Tween SlideTo(int reels, double seconds);

  Ref<Object> board;
  float reelWidth = 1.3f;  // in the world, at the machine's full size
  float stepTime = 0.5f;   // seconds for each reel
  float _originX = 0;

  BOOST_DESCRIBE_CLASS(AddReelSlots, (Slots), (), (), (board, reelWidth, stepTime))
};

// The extra reels stand to the left of the others, the first one nearest.
class AddReelSlotsLayout : public SlotsLayout {
  void SetupPosition(const Slots& machine) override;

  BOOST_DESCRIBE_CLASS(AddReelSlotsLayout, (SlotsLayout), (), (), ())
};

}  // namespace tidewheel::legacy
