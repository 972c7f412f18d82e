#pragma once

#include <optional>
#include <vector>

#include "engine/controls/button.h"

namespace tidewheel::slots {

// Which of these buttons is tapped first; none when so many seconds pass without a tap. They can be used for
// as long as this waits.
Task<std::optional<size_t>> TapOrTimeOutAsync(std::vector<Ref<Button>> buttons, double seconds);

}  // namespace tidewheel::slots
