#pragma once

#include "slots/legacy/machine/slots.h"

// Machines that titles use as they are, or derive from.
namespace tidewheel::legacy {

class RegularSlots : public Slots {
  BOOST_DESCRIBE_CLASS(RegularSlots, (Slots), (), (), ())
};

// Before the reels stop, their board slides sideways, to the spin's "slide_to". Without that, it stays.
class SlidingReelSlots : public Slots {
 protected:
  TweenSequence RenderBeforeResult() override;

 private:
  Ref<Object> board;
  float slidingStep = 2.1f;   // in the world, at the machine's full size
  float stepDuration = 0.8f;  // seconds
  int slideAt = 1;

  BOOST_DESCRIBE_CLASS(SlidingReelSlots, (Slots), (), (), (board, slidingStep, stepDuration, slideAt))
};

// Its reels stop at once, and the lines of a win join in one by one. It shows nothing else of a spin.
class TriangleSlots : public Slots {
 protected:
  Steps CreateSpinRenderTasks() override { return {Step(&TriangleSlots::RenderSpin)}; }

 private:
  RenderTaskRef RenderSpin();

  BOOST_DESCRIBE_CLASS(TriangleSlots, (Slots), (), (), ())
};

// Of the symbol that lies there, in the world.
Vector3 GetPosition(const Slots& machine, int reel, int row);
std::vector<Vector3> GetPositions(const Slots& machine, const std::vector<Vector2>& cells);
// Over each of these cells, for so many seconds.
void RenderCellEffect(const Slots& machine, const Json& positions, std::string_view name, double duration);

}  // namespace tidewheel::legacy
