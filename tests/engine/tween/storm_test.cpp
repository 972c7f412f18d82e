/*
 * Runs 600 frames of randomly built sequences whose callbacks and setters interfere with one
 * another, and expects nothing but to get through. Build puts its sequences into a table, nested
 * ones included, and hooks Act to their steps and ends. Act draws two handles from that table and
 * pauses, restarts, completes, kills, nests or awaits them, or builds more, which can lead
 * straight back into Act.
 */
#include <random>

#include "tests/engine/tween/stage.h"

namespace tidewheel {
namespace {

// Callbacks and setters start, change and end tweens at random, those that run them included.
class StormTest : public Stage {
 protected:
  int Pick(int count) { return static_cast<int>(_random() % count); }

  TweenSequence Build(int depth) {
    TweenSequence sequence = MakeSequence();
    for (int i = Pick(5); i > 0; --i) {
      auto act = [this] { Act(); };
      auto write = [this](float x) { Pick(20) == 0 ? Act() : void(); };
      Tween step = depth > 0 && Pick(2) == 0
                       ? Build(depth - 1)
                       : TweenValue<float>(_target, nullptr, write, Between(0, 1), Length());
      switch (Pick(6)) {
        case 0:
          sequence.Append(act).Append(step);
          break;
        case 1:
          sequence.Join(step).Join(act);
          break;
        case 2:
          sequence.Prepend(step);
          break;
        case 3:
          sequence.Insert(Length(), step);
          break;
        default:
          sequence.Append(step).Wait(Length());
      }
    }
    // Gives -1 to 3 rounds, so that zero and a negative count come up as well.
    if (Pick(3) == 0)
      sequence.SetLoops(Pick(5) - 1, Pick(2) == 0 ? LoopKind::Restart : LoopKind::BackAndForth);
    if (Pick(4) == 0) sequence.Keep();
    if (Pick(4) == 0) sequence.SetEase(Ease::InOutCubic);
    sequence.SetTag(Pick(2) == 0 ? "a" : "b").OnKill([this] { Act(); }).OnComplete([this, sequence] {
      Pick(4) == 0 ? sequence.Restart() : Act();
    });
    return _all[Pick(std::size(_all))] = sequence;
  }

  void Act() {
    if (++_acts % 50 == 0) return;  // lets each cascade end
    // Both may be the same sequence, or a handle from a slot not filled yet, so appending a
    // sequence to itself is tried too.
    TweenSequence one = _all[Pick(std::size(_all))], other = _all[Pick(std::size(_all))];
    const std::function<void()> acts[] = {
        [&] { one.Pause(); },
        [&] { one.Play(); },
        [&] { one.Restart(); },
        [&] { one.Complete(Pick(2) == 0 ? Callbacks::Run : Callbacks::Skip); },
        [&] { one.Kill(); },
        [&] { one.Append(other); },
        [&] { Tweens::Complete("a"); },
        [&] { Tweens::Kill("b"); },
        [&] { Await(one).Forget(); },
        [&] { Build(1); },
    };
    acts[Pick(std::size(acts))]();
  }
  Task<> Await(Tween tween) {
    co_await tween;
    Act();
  }

 private:
  double Length() { return Pick(4) * 0.05; }

  // Seeded by its fixed default, so it yields the same numbers in each run.
  std::mt19937 _random;
  Scoped _target;
  TweenSequence _all[20];
  int _acts = 0;
};

TEST_F(StormTest, NothingBreaks) {
  for (int i = 0; i < 600; ++i) {
    if (tweens.Count() < 30) Build(3);
    loop.Frame(0.03);
  }
}

}  // namespace
}  // namespace tidewheel
