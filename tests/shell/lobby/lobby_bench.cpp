#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/lists/recycling_list.h"
#include "tests/shell/lobby/game.h"
#include "tests/shell/lobby/nodes.h"

namespace tidewheel::shell {
namespace {

// The seconds that this thread has worked.
double Work() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// A lobby with 500 nodes: a tile, and a grid with four small ones, in turn.
class LongLobby : public LobbyTest {
 public:
  LongLobby() {
    std::vector<TestNode> nodes;
    for (int i = 0; i < 83; ++i) {
      const std::string grid = "grid" + std::to_string(i);
      nodes.push_back({"lucky_harbor"});
      nodes.push_back({grid, "grid_container"});
      for (const char* game : {"lantern_night", "derby", "clover_hill", "moon_rabbit"}) {
        nodes.push_back({game, "game_entrance_small", grid});
      }
    }
    Open(ListWith(nodes) + R"("games":[{"name":"lucky_harbor"},{"name":"lantern_night"},
        {"name":"derby"},{"name":"clover_hill"},{"name":"moon_rabbit","level_locked_until":9}])");
    list = Find("loop_scroll_container").Get<RecyclingList>();
  }
  // Gives the seconds of work.
  double Frame() {
    double begun = Work();
    if (!list->IsScrolling()) list->ScrollTo(list->Fraction() < 0.5f ? 1e9f : 0, 30);
    loop.Frame(1 / 60.);
    stage.Submit();
    double work = Work() - begun;
    stage.GetRenderer().DrawFrame();
    return work;
  }
  void TestBody() override {}

  Ref<RecyclingList> list;
};

// A frame of the lobby while it scrolls quickly through all of its tiles, with all that comes before the
// graphics device draws.
void ScrollLobby(benchmark::State& state) {
  LongLobby lobby;
  double longest = 0;
  for (auto _ : state) {
    double work = lobby.Frame();
    longest = std::max(longest, work);
    state.SetIterationTime(work);
  }
  state.counters["longest_us"] = longest * 1e6;
}
BENCHMARK(ScrollLobby)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(600);

}  // namespace
}  // namespace tidewheel::shell
