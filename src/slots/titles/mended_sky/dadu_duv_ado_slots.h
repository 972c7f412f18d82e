#pragma once

#include "slots/kit/scatter_slots.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::mended_sky {

// Whole reels count here: of scatters, which bring free spins, and of clay. That shows what it hides when the
// reels have stopped, and on three reels a jackpot before.
class DaDuDuvAdoSlots : public legacy::ScatterCountSlots {
 public:
  TweenSequence RenderScatter(const Json& reels) override;  // by their numbers

 protected:
  Steps CreateSpinRenderTasks() override;
  void OnReelStop(int reel) override;

 private:
  legacy::RenderTaskRef Next_Announce();
  legacy::RenderTaskRef Next_RenderJackpot();
  legacy::RenderTaskRef Next_RenderJackpotWin();
  legacy::RenderTaskRef Next_RenderReplaceReels();
  // The cells of these reels that show this symbol.
  slots::Positions Find(std::string_view symbol, const std::vector<int>& numbers) const;
  // Each of the event's list that there is; others are logged.
  std::vector<int> ReelsOf(const Json& numbers) const;
  std::vector<int> JackpotReels() const;  // none where they are too few

  legacy::Objects _jackPotCover;  // for each reel
  legacy::CountingPanel _jackpotWin;
  Ref<Object> _wildReelsStartPanel;
  int symbolWeight = 1500;         // of what floods a turning reel, where others have 100
  int minBlock = 4, maxBlock = 5;  // it comes in so many cells; fewer than the latter
  Injected<legacy::PlayLook> _look;

  BOOST_DESCRIBE_CLASS(DaDuDuvAdoSlots, (legacy::ScatterCountSlots), (), (),
                       (_jackPotCover, _jackpotWin, _wildReelsStartPanel, symbolWeight, minBlock, maxBlock,
                        _look))
};

}  // namespace tidewheel::mended_sky
