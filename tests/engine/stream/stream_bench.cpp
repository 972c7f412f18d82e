/*
 * Measures how long a property takes to pass a million changes on to three simple subscribers.
 */
#include <benchmark/benchmark.h>

#include "engine/stream/property.h"
#include "engine/stream/stream.h"

namespace tidewheel {
namespace {

void Notifications(benchmark::State& state) {
  Property<int> value;
  int64_t sum = 0;
  Subscription subscribers[3];
  for (Subscription& each : subscribers) each = value.Values().Subscribe([&sum](int now) { sum += now; });
  for (auto _ : state) {
    // Each value differs from the one before, as an equal one would be dropped without telling
    // anybody.
    for (int i = 1; i <= 1'000'000; ++i) value.Set(i);
    value.Set(0);
  }
  benchmark::DoNotOptimize(sum);
  state.SetLabel("a million changes, three subscribers; aim: under 30 ms");
}
BENCHMARK(Notifications)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel
