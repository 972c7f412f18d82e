/*
 * Measures starting, awaiting and finishing tasks that have nothing to wait for, a million in a
 * row.
 */
#include <benchmark/benchmark.h>

#include "engine/task/loop.h"
#include "engine/task/task.h"

namespace tidewheel {
namespace {

Task<int64_t> Next(int64_t number) { co_return number + 1; }

Task<int64_t> CountAsync(int64_t to) {
  int64_t number = 0;
  while (number < to) number = co_await Next(number);
  co_return number;
}

void AwaitedTasks(benchmark::State& state) {
  Loop loop;
  // Nothing waits, so the value is there as soon as the call returns and no frame has to run.
  for (auto _ : state) benchmark::DoNotOptimize(CountAsync(1'000'000).Value());
  state.SetLabel("a million that need no wait; aim: under 20 ms");
}
BENCHMARK(AwaitedTasks)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel
