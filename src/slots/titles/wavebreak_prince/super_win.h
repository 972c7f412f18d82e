#pragma once

#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::wavebreak_prince {

// The show of a great win: a picture comes from above and a board from below, which counts the win while
// coins fly.
class ThirdPrinceSuperWin : public Component {
 public:
  TweenSequence ShowBig(int64_t amount) { return Render(Shrimp, amount, 2, 0.05, {"w005", "qiaoluo"}); }
  TweenSequence ShowMega(int64_t amount) { return Render(Crab, amount, 4, 1 / 60., {"w006", "qiaogu"}); }

 private:
  TweenSequence Render(legacy::CountingPanel title, int64_t amount, float countSeconds, double coinInterval,
                       std::vector<std::string> sounds);

  legacy::CountingPanel Shrimp, Crab, Board;  // that come in, and go at once
  Ref<legacy::TDCoin> CoinSample;             // where the coins are thrown from

  BOOST_DESCRIBE_CLASS(ThirdPrinceSuperWin, (Component), (), (), (Shrimp, Crab, Board, CoinSample))
};

}  // namespace tidewheel::wavebreak_prince
