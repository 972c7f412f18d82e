#pragma once

#include <cstdint>
#include <optional>

#include "engine/tween/sequence.h"
#include "engine/ui/text.h"

// Numbers that roll on their labels to a new amount, and end exactly there. Of several on one label, the one
// that began last wins. A label that shows no number counts as 0.
namespace tidewheel::core {

// The tag of all of them.
constexpr const char* numberRendering = "number_rendering";

// In the full form, from what the label shows when its turn comes. Without a duration, it takes the longer
// the more the amount changes: 1 s up to a thousand, 2 s for a million. No change takes no time.
TweenSequence RenderRunningNumber(const Ref<Text>& label, int64_t amount, std::optional<double> seconds = {});

// The same, always in this time, and from a number that it jumps to first, if there is one.
TweenSequence TwThousandNumber(const Ref<Text>& label, int64_t amount, double seconds,
                               std::optional<int64_t> from = {});
// In plain digits.
TweenSequence TwNumber(const Ref<Text>& label, int64_t amount, double seconds,
                       std::optional<int64_t> from = {});

}  // namespace tidewheel::core
