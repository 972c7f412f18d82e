#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/controls/button.h"

namespace tidewheel::slots {

inline constexpr double noLimit = std::numeric_limits<double>::infinity();

// Which of these buttons is tapped first; none when so many seconds pass without a tap. They can be used for
// as long as this waits.
Task<std::optional<size_t>> TapOrTimeOutAsync(std::vector<Ref<Button>> buttons, double seconds = noLimit);

// Those of the things with these numbers. Each has a GetButton().
template <class Thing>
std::vector<Ref<Button>> ButtonsOf(const std::vector<Ref<Thing>>& things, const std::vector<int>& numbers) {
  std::vector<Ref<Button>> buttons;
  for (int each : numbers) buttons.push_back(things.at(each)->GetButton());
  return buttons;
}

}  // namespace tidewheel::slots
