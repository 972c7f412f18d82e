#pragma once

#include "engine/object/object.h"

namespace tidewheel::fishing {

// Experiments with the game's luck. Each runs to its end inside the call, and logs what came out.
class Test_Probability : public Component {
 public:
  // How often a chance of a tenth, and one of 1 in 4,850, comes true.
  void Test_PropAndFreque();
  void Test_GameOddsFunction_IsHitInOne();
  // How far a tenth of a thousand whole numbers is from a hundred.
  void Test_HitRatioBias();
  // Draws one random walk; and counts those that reach +10 before -10.
  void Test_FundWin();
  void Test_FundWinAwaysWin();
  // What ten million shots at a small fish beside a large one bring back.
  void Test_FishDieRatio();
  // How often a stake of 100 doubles in a hundred plays.
  void Test_WinProperation();
  void TestId();
  // One shot by the kill rule, written out anew: the first of these odds is hit.
  static int OneBulletGetScore(int bulletScore, const std::vector<int>& odds);

  const std::string& LastLine() const { return _lastLine; }

 private:
  void Panel() override;
  void Say(std::string line);

  std::string _lastLine;
  Ref<Object> _walk;

  BOOST_DESCRIBE_CLASS(Test_Probability, (Component),
                       (Test_PropAndFreque, Test_GameOddsFunction_IsHitInOne, Test_HitRatioBias, Test_FundWin,
                        Test_FundWinAwaysWin, Test_FishDieRatio, Test_WinProperation, TestId),
                       (), ())
};

}  // namespace tidewheel::fishing
