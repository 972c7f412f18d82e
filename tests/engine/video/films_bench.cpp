/*
 * Measures what a frame costs while several films play at once on a small display without a
 * window. Only the work of a frame is timed; the rest of its sixtieth of a second is spent
 * waiting, so that the films run at their natural speed. The longest frame is reported beside the
 * mean, which would hide a single slow one.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/ui/canvas.h"
#include "engine/ui/stage.h"
#include "engine/video/video_player.h"
#include "tests/engine/text/fonts.h"

namespace tidewheel {
namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

// Films that repeat, as fast as they are watched. Each second all of them are hidden and shown, which closes
// and opens them.
void FilmsAtOnce(benchmark::State& state) {
  Loop loop;
  Container app;
  World world(loop, app);
  Display display({.width = 640, .height = 360, .window = false});
  Stage stage(loop, world, display, Fonts());
  world.AddScene("Scene");
  Object& canvas = world.Make("Canvas");
  canvas.Add<Canvas>();
  Object& wall = world.Make("Wall", &canvas);
  for (int i = 0; i < state.range(0); ++i) {
    Object& screen = world.Make("Screen", &wall);
    // Five films stand in a row around the middle, from -400 to 400.
    screen.SetBox({.position = {static_cast<float>(i * 200 - 400), 0}, .size = {176, 176}});
    auto& player = screen.Add<VideoPlayer>();
    player.SetRepeats(true);
    player.SetFilm({"content/slots/kit/gallery/glow.mp4"});
  }

  loop.RunUntil([] { return false; }, 1);  // the first picture that is drawn prepares the renderer

  Milliseconds longest{};
  int frame = 0;
  for (auto _ : state) {
    const auto begun = std::chrono::steady_clock::now();
    // Hidden in frame 60 and shown in frame 61, so both costs fall into measured frames.
    if (++frame % 60 == 0) wall.SetActive(false);
    if (frame % 60 == 1) wall.SetActive(true);
    loop.Frame(1 / 60.);
    const Milliseconds cost = std::chrono::steady_clock::now() - begun;
    longest = std::max(longest, cost);
    state.SetIterationTime(cost.count() / 1000);
    const auto next = begun + std::chrono::microseconds(16667);
    // Waiting may end early when something is posted, so it goes on until the time is up.
    for (double left;
         (left = std::chrono::duration<double>(next - std::chrono::steady_clock::now()).count()) > 0;)
      loop.AwaitPost(left);
  }
  state.counters["longest_ms"] = longest.count();
  state.SetLabel("a frame with its drawing; aim: none over 16 ms");
}
// Without films it gives the cost of an empty frame to compare with.
BENCHMARK(FilmsAtOnce)->Arg(0)->Arg(5)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel
