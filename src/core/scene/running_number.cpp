/*
 * Rolls numbers on labels with tweens. The public functions choose time and format, and Roll
 * builds the sequence: its first step hands the tween to the RunningNumber beside the label, which
 * kills the one before, and then the tween writes its values as text. CountedNumber doesn't use
 * Roll: it keeps its number and its tween itself.
 */
#include "core/scene/running_number.h"

#include <cmath>

#include "core/scene/scene_objects.h"
#include "core/text/number_text.h"
#include "engine/tween/value.h"

namespace tidewheel::core {

// Knows the number that rolls on the label beside it.
class RunningNumber : public Component {
 public:
  void Begin(const Tween& number) {
    // A tween that comes here again, as when its sequence loops, must not kill itself.
    if (_number != number) _number.Kill();
    _number = number;
  }

 private:
  Tween _number;

  BOOST_DESCRIBE_CLASS(RunningNumber, (Component), (), (), ())
};

namespace {

using Write = std::string (*)(int64_t);

int64_t ShownNumber(const Text& label) {
  try {
    return ParseThousandFormatToNumber(label.GetText());
  } catch (const JsonError&) {
    return 0;
  }
}

TweenSequence Roll(const Ref<Text>& label, int64_t amount, double seconds, std::optional<int64_t> from,
                   Write write) {
  Way<int64_t> way = amount;
  if (from) way = Between(*from, amount);
  Tween number = TweenValue<int64_t>(
      label, [label] { return ShownNumber(*label); },
      [label, write](int64_t value) { label->SetText(write(value)); }, way, seconds);
  // This is a step of the sequence, so an earlier roll goes on until this one's turn comes.
  auto begin = [label, number] {
    if (label) GetOrAddComponent<RunningNumber>(label->GetObject()).Begin(number);
  };
  return MakeSequence().Append(begin).Append(number).SetTag(numberRendering);
}

}  // namespace

TweenSequence RenderRunningNumber(const Ref<Text>& label, int64_t amount, std::optional<double> seconds) {
  int64_t shown = label ? ShownNumber(*label) : 0;
  // Subtracted as doubles, since the difference of two int64_t values could overflow.
  double change = std::abs(static_cast<double>(amount) - static_cast<double>(shown));
  // A change of 30,000 takes about 1.5 s. No change takes 0 s even when seconds are given.
  double needed = change == 0 ? 0 : seconds.value_or(std::max(1.0, std::log(change) / std::log(1000)));
  return Roll(label, amount, needed, {}, ToThousandFormatString);
}

TweenSequence TwThousandNumber(const Ref<Text>& label, int64_t amount, double seconds,
                               std::optional<int64_t> from) {
  return Roll(label, amount, seconds, from, ToThousandFormatString);
}

TweenSequence TwNumber(const Ref<Text>& label, int64_t amount, double seconds, std::optional<int64_t> from) {
  return Roll(label, amount, seconds, from, [](int64_t value) { return std::to_string(value); });
}

void CountedNumber::Show(int64_t number) {
  _counting.Kill();
  Write(number);
}

void CountedNumber::CountUpTo(int64_t number, std::optional<double> seconds, double delay) {
  // From here on the gain is at least 1, so its logarithm isn't negative: 1 takes 0 s, 100 about
  // 0.67 s. During a count, _shown is the value reached so far, and a new count starts there.
  if (number <= _shown) return Show(number);
  _counting.Kill();
  double gain = static_cast<double>(number) - static_cast<double>(_shown);
  _counting = TweenValue<int64_t>(
      *this, {}, [this](int64_t value) { Write(value); }, Between(_shown, number),
      seconds.value_or(std::min(1.0, std::log(gain) / std::log(1000))));
  // The whole sequence is kept, so that killing it ends the wait too.
  if (delay > 0) _counting = MakeSequence().Wait(delay).Append(_counting);
}

void CountedNumber::Write(int64_t number) {
  _shown = number;
  if (_label) _label->SetText(ToFormatNumber(number));
}

}  // namespace tidewheel::core
