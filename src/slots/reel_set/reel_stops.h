#pragma once

#include "slots/framework/spins/render_task.h"
#include "slots/reel_set/reel.h"

namespace tidewheel::slots {

// Reels that are told to stop one after another. It plays from the next frame on, as a tween does.
//
//   ReelStops().Wait(0.5).Stop(left).Wait(0.2).Stop(right).AsStep(0.8)
class ReelStops {
 public:
  ReelStops& Wait(double seconds);
  ReelStops& Stop(const Ref<Reel>& reel);
  ReelStops& Snap(const Ref<Reel>& reel);

  // Ends when the last wait is over, and all of them rest.
  Task<> AtRestAsync() const { return RestAsync(*this); }
  // They all jump to their results now.
  void Hurry() const;
  // Ends so many seconds after they rest; hurried, as soon as they do.
  RenderTaskRef AsStep(double tail) const;

 private:
  static Task<> RestAsync(ReelStops stops);

  TweenSequence _orders = MakeSequence();
  std::vector<Ref<Reel>> _reels;
};

}  // namespace tidewheel::slots
