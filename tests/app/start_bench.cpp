#include <benchmark/benchmark.h>

#include <chrono>

#include "tests/app/game.h"

namespace tidewheel::app {
namespace {

// From the start of the program until it says that its first frame has been drawn.
void FirstFrame(benchmark::State& state) {
  for (auto _ : state) {
    auto began = std::chrono::steady_clock::now();
    Game game;
    if (game.Do(R"({"do":"advance"})")["ok"] != Json(true)) state.SkipWithError("the game doesn't start");
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count());
  }
  state.SetLabel("of the demo scene, from the program's start; aim: under 300 ms");
}
BENCHMARK(FirstFrame)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel::app
