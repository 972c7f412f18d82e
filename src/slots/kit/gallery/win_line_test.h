/*
 * A test bench whose settings are fields that a scene can fill in. Started hands them to the
 * WinLineUI once, so later changes to those fields don't reach it by themselves; the show methods
 * then draw fresh random ids at each call.
 */
#pragma once

#include "engine/controls/slider.h"
#include "engine/ui/graphics/text.h"
#include "slots/kit/win_line_ui.h"

namespace tidewheel::legacy {

// Tries a WinLineUI with random lines. The slider says how many of them a group has.
class WinLineTest : public Component {
 public:
  void ShowAllAndIterate() { winLineUI->ShowAllAndIterate(RandomIds(LineCount())); }
  void ShowAllOnce() { winLineUI->ShowAllOnce(RandomIds(LineCount())); }
  void ShowSingle() { winLineUI->Show(RandomIds(1).front()); }
  void StopShow() { winLineUI->StopShow(); }

 private:
  void Started() override;
  // The slider's value is taken as a share of all patterns and the fraction is cut off: with 20
  // patterns, 0.5 gives 10 and 0.37 gives 7.
  int LineCount() const {
    return static_cast<int>(patchCountSlider->GetValue() * static_cast<float>(patternCount));
  }
  std::vector<int> RandomIds(int count) const;

  Ref<WinLineUI> winLineUI;
  int playGridsWidth = 5, playGridsHeight = 3;
  Vector2 playGridSize{100, 100};
  float lineWidth = 1, zSpace = 0, cameOutInterval = 0.5f, showInterval = 1, lineOffsetTolerancePercent = 0;
  // Sets how many patterns Started makes, and also scales LineCount and bounds the ids in
  // RandomIds.
  int patternCount = 20;
  bool ifPreCalculate = false;
  Ref<Slider> patchCountSlider;
  Ref<Text> linesCountHinter;

  BOOST_DESCRIBE_CLASS(WinLineTest, (Component), (ShowAllAndIterate, ShowAllOnce, ShowSingle, StopShow), (),
                       (winLineUI, playGridsWidth, playGridsHeight, playGridSize, lineWidth, zSpace,
                        cameOutInterval, showInterval, lineOffsetTolerancePercent, patternCount,
                        ifPreCalculate, patchCountSlider, linesCountHinter))
};

}  // namespace tidewheel::legacy
