#pragma once

#include "slots/reel_set/single_slots.h"

namespace tidewheel::dragon_playhouse {

// A state on five reels that shows its results by steps of its own, not by nodes. What has won plays
// "Playing" on its child "WinningAni", every 2 s until the next spin.
class ActSlots : public slots::SingleSlots {
 public:
  // The reels get "symbols", or else "result".
  void RenderInitial(const Json& initialData) override;
  Task<> Spin() override;

 protected:
  void SetResult(const Json& data);
  // Whether the result has "lines".
  bool StartWinLoop(const Json& data);
  // What lies over this cell, and wins in place of its symbol. None, if nothing does.
  virtual Object* StandIn(int reel, int row) const = 0;

 private:
  void SetupRenderNodes() override {}
  Task<> LoopAsync();
  void PlayOnWinners(std::string_view state) const;

  std::vector<Ref<Object>> _winners;
  Task<> _winLoop;

  BOOST_DESCRIBE_CLASS(ActSlots, (slots::SingleSlots), (), (), ())
};

}  // namespace tidewheel::dragon_playhouse
