#pragma once

#include "slots/legacy/machine/slots.h"

// Machines that titles use as they are. What else they show of a win are parts beside them (win_parts.h).
namespace tidewheel::legacy {

class ClassicSlots : public Slots {
  BOOST_DESCRIBE_CLASS(ClassicSlots, (Slots), (), (), ())
};

// Where cells get frames, their symbols play their "winning" looks as well.
class ClassicSuperWildSlots : public Slots {
  void RenderWinning(const Json& lines) override {
    Slots::RenderWinning(lines);
    if (winningRenderType == WinningRenderType::SHINNING) RenderSymbolEffect(lines, "winning");
  }

  BOOST_DESCRIBE_CLASS(ClassicSuperWildSlots, (Slots), (), (), ())
};

class FourSetsSlots : public Slots {
  BOOST_DESCRIBE_CLASS(FourSetsSlots, (Slots), (), (), ())
};

class BonusExistsSlots : public Slots {
  BOOST_DESCRIBE_CLASS(BonusExistsSlots, (Slots), (), (), ())
};

}  // namespace tidewheel::legacy
