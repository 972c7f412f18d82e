#pragma once

#include "slots/kit/scatter_slots.h"
#include "slots/legacy/record.h"

namespace tidewheel::ember_keep {

// Dragons come down over whole reels and stand in for every symbol there: those that the last result has
// announced as soon as the reels turn, others with the result. A covered reel lands unseen, with the one
// before it, and has no scatter.
class DragonReelsSlots : public legacy::ScatterCountSlots {
 public:
  void Spin() override;
  legacy::RenderTaskRef RenderSpinAsync(const Json& spinData) override;

 protected:
  void Created() override;
  Steps CreateSpinRenderTasks() override;
  std::vector<legacy::ReelOutlook> GetOutlook() const override;
  void ClearHeld() override;
  // A wild lights up the rows on which it has won; one that has won on all of its rows shows more.
  void RenderWinning(const Json& lines) override;

 private:
  void RenderWildReels(const Json& covered);
  bool IsCovered(size_t reel) const { return reel < _dragons.size() && _dragons[reel]; }

  std::string dragon = "D";  // a symbol as high as the reels
  Injected<legacy::GameSessionRecord> _record;
  std::vector<Ref<legacy::Symbol>> _dragons;  // by reel

  BOOST_DESCRIBE_CLASS(DragonReelsSlots, (legacy::ScatterCountSlots), (), (), (dragon, _record))
};

}  // namespace tidewheel::ember_keep
