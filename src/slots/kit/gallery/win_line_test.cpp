/*
 * Sets up the tested WinLineUI from the component's fields, with a random row on each reel for
 * every pattern, and draws the random ids that the show methods use.
 */
#include "slots/kit/gallery/win_line_test.h"

#include "engine/base/random.h"

namespace tidewheel::legacy {

void WinLineTest::Started() {
  winLineUI->ShowInterval = showInterval;
  winLineUI->CameOutInterval = cameOutInterval;
  winLineUI->LineWidth = lineWidth;
  winLineUI->ZSpace = zSpace;
  // However high the field is set, the tolerance goes no further than 0.5.
  winLineUI->SetLineOffsetTolerance(std::min(lineOffsetTolerancePercent, 0.5f));

  WinLineUI::Setup setup{
      .playLayout = std::make_shared<CellGrid>(playGridsWidth, playGridsHeight, playGridSize),
      .sortingOrder = 10,
      .ifPreGenerate = ifPreCalculate};
  for (int id = 0; id < patternCount; ++id) {
    for (int reel = 0; reel < playGridsWidth; ++reel) {
      setup.patterns[id].push_back(static_cast<int>(Random::Int(0, playGridsHeight)));
    }
  }
  winLineUI->Init(std::move(setup));

  auto showCount = [this] { linesCountHinter->SetText(std::to_string(LineCount())); };
  patchCountSlider->ValueChanged().Subscribe(showCount).EndWith(*this);
  // The subscription reports changes; this call writes the count for the slider's starting value.
  showCount();
}

// Each id is drawn on its own, so one may occur twice in a group.
std::vector<int> WinLineTest::RandomIds(int count) const {
  std::vector<int> ids(count);
  for (int& each : ids) each = static_cast<int>(Random::Int(0, patternCount));
  return ids;
}

}  // namespace tidewheel::legacy
