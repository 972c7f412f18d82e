/*
 * Helps to try out a reel by hand: ReelingRecord holds the names and stops of a spin as plain data
 * and prints them, while TestReel drives a real reel from test buttons.
 */
#include "slots/kit/reel_tools.h"

#include <fmt/core.h>

#include "core/developer_tests.h"
#include "core/utils.h"

namespace tidewheel::legacy {

std::string ReelingRecord::DequeueFromRandom() {
  // at() throws before anything is erased, so a failed call leaves the record as it was.
  std::string first = random.at(0);
  random.erase(random.begin());
  return first;
}

std::string ReelingRecord::ToString() const {
  auto list = [](const std::vector<std::string>& names) {
    std::string text;
    for (const std::string& each : names) text += "| " + each;
    return text;
  };
  return fmt::format("initial: {}\nrandom: {}\nresult: {}\nstopped at: {}\nsnapped at: {}\n", list(initial),
                     list(random), list(result), stoppedAt, snappedAt);
}

void TestReel::Update() {
  static const std::vector<std::string> symbols{"A1", "A2", "A1", "A2"};
  core::DeveloperTests& tests = core::Utils::DeveloperTests();
  if (tests.TestButton(0, 0, "RenderInitial")) reel0->RenderInitial(symbols);
  if (tests.TestButton(0, 1, "Spin")) reel0->Spin();
  if (tests.TestButton(0, 2, "Stop")) {
    // The result goes in first, so the reel has it when it is told to stop.
    reel0->SetResult(symbols);
    reel0->Stop();
  }
  if (tests.TestButton(0, 3, "Snap")) reel0->Snap();
}

}  // namespace tidewheel::legacy
