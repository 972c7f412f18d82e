#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/legacy/machine/slots.h"

// Machines that titles use as they are.
namespace tidewheel::legacy {

// A win also lets the backgrounds of the reels blink.
class ClassicSlots : public Slots {
 protected:
  void RenderWinning(const Json& lines) override;
  void ShinningReelBG();

  std::vector<Ref<Image>> ReelBGS;
  bool ShinningReel = false;

  BOOST_DESCRIBE_CLASS(ClassicSlots, (Slots), (), (ReelBGS, ShinningReel), ())
};

// The drawn lines of a win light up one after the other. The server sends the lines by their numbers, from 1.
class ClassicSuperWildSlots : public ClassicSlots {
 protected:
  void Created() override;
  void RenderWinning(const Json& lines) override;
  void StopWinRendering() override;

 private:
  std::vector<Ref<Object>> winLines;  // that of line 1 is the first
  float BlinkPeriodic = 2;            // seconds for each
  TweenSequence _lines;

  BOOST_DESCRIBE_CLASS(ClassicSuperWildSlots, (ClassicSlots), (), (), (winLines, BlinkPeriodic))
};

class FourSetsSlots : public Slots {
  BOOST_DESCRIBE_CLASS(FourSetsSlots, (Slots), (), (), ())
};

class BonusExistsSlots : public Slots {
  BOOST_DESCRIBE_CLASS(BonusExistsSlots, (Slots), (), (), ())
};

}  // namespace tidewheel::legacy
