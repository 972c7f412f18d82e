#include <benchmark/benchmark.h>

#include <chrono>

#include "app/driver.h"
#include "engine/object/world.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/shots/bullet_modules.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::fishing {

namespace {

// The app, with the player at his gun.
struct Visit {
  TemporaryFolder data;
  app::App app{app::Options{.drive = true, .data = data.path, .fast = true, .seed = 5}};
  Owned<app::Driver> driver;

  Visit();
  void Do(std::string_view text) const { driver->Do(Json::Parse(text)); }
};

Visit::Visit() {
  app.Start();
  driver = MakeOwned<app::Driver>(app);
  Do(R"({"do":"wait","for":{"path":"TopBar"}})");
  Do(R"({"do":"advance","seconds":3})");
  Do(R"({"do":"tap","on":{"path":"ImportantUpdate/Panel/Close"}})");
  Container& lobby = World::Get().ActiveScene().GetContainer();
  lobby.Get<shell::GameEntranceManager>().Enter(
      "fishing", lobby.Get<shell::GameInfoDataSource>().GetLobbyGameInfo("fishing")->game_levels[0]);
  Do(R"({"do":"wait","for":{"path":"Player0"}})");
}

// 100 fish, none of which dies: with the gun held, or with 16 bullets that nobody pays for.
void FullSea(benchmark::State& state, bool isRecorded) {
  Visit visit;
  GameMain& game = Game();
  game.FishGenerator->MaxFishAtWorld = 100;
  game.FishGenerator->Interval_FishGenerate = {0, 0};
  game.Odds.SetGainRatio(1);
  Player& seat = *game.Players()[0];
  seat.ChangeNeedScore(1);
  visit.Do(R"({"do":"advance","seconds":15})");
  visit.app.GetStage().SetDrawsFrames(false);

  Gun& gun = *seat.GunInst;
  if (isRecorded) gun.StartFire();
  const Bullet& prefab = *World::Get().ActiveScene().FindFirst<Module_Bullet>()->Get_PrefabBullet_Used(gun);
  double fish = 0;
  std::chrono::duration<double, std::milli> longest{};
  for (auto _ : state) {
    const auto begun = std::chrono::steady_clock::now();
    while (!isRecorded && gun.NumBulletInWorld < 16)
      Module_Bullet::Load(prefab, gun, 1).Fire(seat, nullptr, AboutZ(RandomWithin(80)));
    Loop::Get().Frame(1 / 60.);
    longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - begun);
    fish += game.NumFishAlive;
  }
  state.counters["fish"] = fish / static_cast<double>(state.iterations());
  state.counters["longest_ms"] = longest.count();
  state.SetLabel(isRecorded ? "each shot is saved inside its frame"
                            : "a frame without drawing; aim: under 0.3 ms");
}
// Two screens with 200 fish, and 20 seats that fire.
void FullCabinet(benchmark::State& state) {
  TemporaryFolder data;
  app::Options options{.drive = true, .data = data.path, .fast = true, .seed = 5};
  options.scene = "cabinet/main";
  std::optional<app::App> app;
  for (int start = 0; start < 2; ++start) {  // the layout counts from the next one
    app.emplace(options).Start();
    app->Frame();
    Game().BSSetting().GunLayoutType_.SetVal(GunLayoutType::S_W20S);
  }
  GameMain& game = Game();
  game.FishGenerator->MaxFishAtWorld = 200;
  game.FishGenerator->Interval_FishGenerate = {0, 0};
  Loop::Get().Advance(17);
  for (const Ref<Player>& seat : game.Players()) {
    seat->ChangeScore(1'000'000);
    seat->GunInst->StartFire();
  }
  double fish = 0;
  for (auto _ : state) {
    Loop::Get().Frame(1 / 60.);
    fish += game.NumFishAlive;
  }
  state.counters["fish"] = fish / static_cast<double>(state.iterations());
  state.SetLabel("a frame without drawing; aim: under 1 ms");
}

BENCHMARK(FullCabinet)->Iterations(1800)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FullSea, sixteen_bullets, false)->Iterations(1800)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FullSea, under_fire, true)->Iterations(1800)->Unit(benchmark::kMillisecond);

// Its two shoals go by. Its 320 fish would stand meanwhile, so they are made to swim on, slowly.
void Road(benchmark::State& state) {
  Visit visit;
  GameMain& game = Game();
  game.FishGenerator->StopFishGenerate();
  game.FishGenerator->KillAllImmediate();
  std::erase_if(game.ScenePreludeMgr->Prefab_preludes,
                [](auto& each) { return each->GetObject().Name() != "Road"; });
  const Object& road = Ref<ScenePrelude>(game.ScenePreludeMgr->DoPrelude())->GetObject();
  visit.Do(R"({"do":"advance","seconds":12})");
  for (Object* child : road.Children()) {
    auto* swimmer = child->Get<Swimmer>();
    if (!swimmer) continue;
    swimmer->Speed = 10;
    swimmer->Go();
  }
  visit.app.GetStage().SetDrawsFrames(false);
  for (auto _ : state) Loop::Get().Frame(1 / 60.);
  state.counters["fish"] = game.NumFishAlive;
  state.SetLabel("a frame without drawing; aim: under 1 ms");
}
BENCHMARK(Road)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace tidewheel::fishing
