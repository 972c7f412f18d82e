#pragma once

#include <cstdint>
#include <optional>

#include "engine/tween/sequence.h"
#include "engine/ui/graphics/text.h"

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

// A number on a label that nobody else writes on, in the device's format. It knows what it shows, and doesn't
// read it back.
class CountedNumber : public Tracked {
 public:
  // The label may be set later: it is looked at when there is something to show.
  explicit CountedNumber(const Ref<Text>& label) : _label(label) {}

  void Show(int64_t number);
  // A number that isn't larger than the one that shows is there at once. Without a duration, a gain of a
  // thousand or more takes 1 s, and a smaller one less. During the delay, what shows stands still.
  void CountUpTo(int64_t number, std::optional<double> seconds = {}, double delay = 0);

 private:
  void Write(int64_t number);

  const Ref<Text>& _label;
  int64_t _shown = 0;
  Tween _counting;
};

}  // namespace tidewheel::core
