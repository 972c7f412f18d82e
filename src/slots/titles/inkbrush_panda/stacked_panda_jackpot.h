#pragma once

#include "slots/framework/game_data_source.h"
#include "slots/titles/common/motion/flight.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/inkbrush_panda/stacked_panda_slots.h"

namespace tidewheel::inkbrush_panda {

// The player picks one of the seals on a reel. It brings what the server has decided, and the others show
// what they would have.
class StackedPandaJackpot : public Component {
 public:
  // One pick for each result; then all seals turn into this symbol.
  Task<> PerformJackpot(Json results, std::string backSymbol);

 private:
  std::vector<legacy::Symbol*> SealsOn(int reel) const;
  Task<> PerformSelectPrize(Json info);
  Task<> PerformJackpotPanel(std::string prize, int64_t win);
  void Replace(legacy::Symbol& seal, const std::string& backSymbol);

  Ref<StackedPandaSlots> _slots;
  std::string seal = "J";
  Ref<Object> _reelJackpotFrame;  // about the reel of this pick
  Ref<Object> _pickHint;          // on the frame, until the player has picked
  legacy::CountingPanel _jackpotPanel;
  legacy::Flight fading{.seconds = 0, .fade = 1};  // of the seals, at the end
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(StackedPandaJackpot, (Component), (), (),
                       (_slots, seal, _reelJackpotFrame, _pickHint, _jackpotPanel, fading, _game))
};

}  // namespace tidewheel::inkbrush_panda
