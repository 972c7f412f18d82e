/*
 * Times a frame in which 10,000 tweens run, none of them near its end of 1e9 seconds.
 */
#include <benchmark/benchmark.h>

#include "engine/tween/tweens.h"
#include "engine/tween/value.h"

namespace tidewheel {
namespace {

void RunningTweens(benchmark::State& state) {
  Loop loop;
  Tweens tweens(loop);
  Scoped target;
  std::vector<float> values(10'000);
  for (float& value : values) {
    TweenValue<float>(
        target, [&value] { return value; }, [&value](float to) { value = to; }, 1, 1e9);
  }
  // Run untimed, so that what is done only once, at the start, isn't counted.
  loop.Frame(1 / 60.);
  for (auto _ : state) loop.Frame(1 / 60.);
  state.SetLabel("a frame of 10,000; aim: under 1 ms");
}
BENCHMARK(RunningTweens)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel
