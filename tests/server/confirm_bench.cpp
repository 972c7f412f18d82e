#include <benchmark/benchmark.h>

#include "server/server.h"
#include "tests/server/house.h"

namespace tidewheel::server {
namespace {

// One result is confirmed on a server that keeps so many players, each with sessions in ten games. Without
// the lines, which would only hide a difference; with the disk.
void ConfirmAmongPlayers(benchmark::State& state) {
  House house;
  house.Change("player.json", [](const Json& player) {
    player["level"].Set("level", 20);  // all are open
    player["balance"].Set("coin", 1'000'000'000);
  });
  TemporaryFolder folder;
  Loop loop;
  Server server({.data = folder.path, .content = house.path, .seed = 1});
  PlayerId player = nobody;
  for (int count = 0; count < state.range(0); ++count) {
    player = server.Admit("device " + std::to_string(count));
    server.Act(player, [](Casino& casino) {  // one transaction, which is sooner done than ten
      for (const char* zone : {"11", "21", "31", "51", "62", "81", "91", "151", "161", "121"}) {
        casino.features.Run(casino, {.method = "POST",
                                     .path = "game_sessions/enter",
                                     .fields = Json::Object({{"game_zone_id", zone}})});
      }
    });
  }
  for (auto _ : state) {
    state.PauseTiming();
    const Json results =
        server.Script(Json::Object({{"kept", "sessions/s121"}, {"player", player}}))["kept"]["results"];
    const Json record = Json::Object({{"id", results[0]["id"]}, {"bet", 10'000}});
    const Json fields = Json::Object(
        {{"confirm_infos", Json::Array({record})}, {"max_cache_id", results[results.Size() - 1]["id"]}});
    state.ResumeTiming();
    server.Ask(player, "PUT game_sessions/s121/confirm", fields);
  }
}
BENCHMARK(ConfirmAmongPlayers)->Arg(1)->Arg(1000)->Iterations(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tidewheel::server
