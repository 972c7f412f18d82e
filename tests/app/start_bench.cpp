#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include <chrono>
#include <optional>

#include "tests/app/game.h"
#include "tests/tour.h"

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

std::vector<std::string> AsAPlayer(const TemporaryFolder& data, const char* clock) {
  return {"--scene", "shell/login", "--data", data.path, "--clock", clock, "--seed", "1"};
}

void AwaitLobby(Game& game) {
  if (game.Do(R"({"do":"wait","for":{"path":"TopBar"}})")["ok"] != Json(true))
    throw std::runtime_error("the lobby doesn't come");
}
void AwaitEndOfTransition(Game& game) { game.Do(R"({"do":"wait","for":{"path":"Transition"},"gone":true})"); }

// From the start of the program, with its server inside, until a frame of the lobby has been drawn. Then the
// transition fades, until uncovered_ms.
void Lobby(benchmark::State& state, bool isFirstStart) {
  std::optional<TemporaryFolder> data(std::in_place);
  if (!isFirstStart) {
    Game before(AsAPlayer(*data, "fast"));
    AwaitLobby(before);
  }
  for (auto _ : state) {
    if (isFirstStart) data.emplace();
    const auto began = std::chrono::steady_clock::now();
    auto passed = [&] {
      return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    };
    auto note = [&](const char* name, double value) {
      state.counters[name] = {state.counters[name] + value, benchmark::Counter::kAvgIterations};
    };
    Game game(AsAPlayer(*data, "real"));
    AwaitLobby(game);
    state.SetIterationTime(passed());
    AwaitEndOfTransition(game);
    note("uncovered_ms", passed() * 1000);
    note("memory_mb", game.Do(R"({"do":"stats"})")["memory_mb"].Real());
  }
  state.SetLabel("on the real clock, every frame drawn; aim: under 1 s");
}
BENCHMARK_CAPTURE(Lobby, first_start, true)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Lobby, later_start, false)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

// Three rounds through all games, with a bet in each; figures are taken in the lobby, before and after each.
// On the fast clock "stats" draws a frame, so all that he looks at gets its pictures.
void RoundsThroughAllGames(benchmark::State& state) {
  const TemporaryFolder data;
  std::optional<Game> game(AsAPlayer(data, "fast"));
  auto stats = [&] { return game->Do(R"({"do":"stats"})"); };
  Tour tour([&](const Json& command) {
    if (command["do"] == "tap" || command["do"] == "advance") stats();
    return game->Do(command.Write());
  });
  AwaitLobby(*game);
  tour.Pass(3);
  game->Do(R"({"do":"tap","on":{"path":"ImportantUpdate/Panel/Close"}})");
  tour.Pass(1);
  tour.BecomeARegular();
  game.emplace(AsAPlayer(data, "fast"));
  AwaitLobby(*game);
  tour.Pass(3);

  for (auto _ : state) {
    std::vector<Json> figures{stats()};
    for (int round = 0; round < 3; ++round) {
      for (auto [name, rules] : HouseGames().Members()) {
        tour.Enter(name);
        tour.BetUntilItIsBooked();
        tour.Leave();
      }
      figures.push_back(stats());
    }
    std::string label = "at first and after each round; aim: no growth in the second";
    for (const char* figure : {"memory_mb", "heap_mb", "objects", "tasks", "subscriptions", "textures"}) {
      label += fmt::format("\n  {:14}", figure);
      for (const Json& each : figures) label += fmt::format("{:8}", each[figure].Real());
    }
    state.SetLabel(label);
  }
  state.counters["games"] = static_cast<double>(HouseGames().Size());
}
BENCHMARK(RoundsThroughAllGames)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace tidewheel::app
