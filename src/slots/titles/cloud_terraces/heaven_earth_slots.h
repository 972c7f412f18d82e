#pragma once

#include "slots/kit/scatter_slots.h"
#include "slots/kit/win_line_ui.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::cloud_terraces {

// Its wins come in an event of their own. In free spins cards cover whole reels, and are wild.
class HeavenEarthSlots : public legacy::ScatterCountSlots {
 public:
  // What an event "lines" looks like. Its lines go on lighting up in turn until the win is no longer shown.
  TweenSequence RenderWin(const Json& event);
  void StopWinRendering() override;

 protected:
  Steps CreateSpinRenderTasks() override { return {Step(&HeavenEarthSlots::Next_RenderResult)}; }

 private:
  void BeginWin(const std::vector<slots::Positions>& lines);
  void ShowInTurn(const std::vector<slots::Positions>& lines, const std::vector<int>& cards);
  void ShowLine(int number, const slots::Positions& line, const std::vector<int>& cards);
  void EndLine();

  legacy::Objects _wildCards;     // over each reel
  legacy::Objects _scatterCards;  // for each, what marks the cell where a line crosses a card
  Ref<legacy::WinLineUI> _winLineUI;
  Tween _showing;

  BOOST_DESCRIBE_CLASS(HeavenEarthSlots, (legacy::ScatterCountSlots), (), (),
                       (_wildCards, _scatterCards, _winLineUI))
};

}  // namespace tidewheel::cloud_terraces
