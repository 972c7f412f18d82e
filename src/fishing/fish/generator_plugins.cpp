/*
 * Changes what the FishGenerator spawns, how many fish it allows and when it runs.
 * FishGeneratSetter swaps its tables once at creation; the other two react to game events, and
 * each keeps what it needs to undo its change.
 */
#include "fishing/fish/generator_plugins.h"

#include "engine/task/waits.h"
#include "fishing/game/fish_ai.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void FishGeneratSetter::Created() {
  const auto arena = static_cast<size_t>(Game().BSSetting().ArenaType_.Val());
  // The cast limits the copy to the SpawnTables part and leaves the rest of the generator alone.
  // An arena without an entry keeps the generator's own tables.
  if (arena < Configs.size() && Configs[arena])
    static_cast<SpawnTables&>(*Game().FishGenerator) = *Configs[arena];
}

void ChangeFishGenerator::Started() {
  Game().EvtFishInstance.Subscribe([this](Fish& fish) { Handle_FishInstance(fish); }).EndWith(*this);
  Game().EvtFishClear.Subscribe([this](Fish& fish) { Handle_FishClear(fish); }).EndWith(*this);
}

void ChangeFishGenerator::Handle_FishInstance(Fish& fish) {
  GameMain& game = Game();
  // A second such fish is passed over while _usualMax is set; otherwise the lowered limit would be
  // saved as the usual one. With FishQuantity 10 and two screens the limit is 20.
  if (fish.TypeIndex != MyFish->TypeIndex || game.GetState() != GameMain::State::Normal || _usualMax) return;
  _usualMax = std::exchange(game.FishGenerator->MaxFishAtWorld, FishQuantity * game.ScreenNumUsing());
  HoldBackAsync(fish.swimmer()).Forget();
}

void ChangeFishGenerator::Handle_FishClear(const Fish& fish) {
  if (fish.TypeIndex == MyFish->TypeIndex && _usualMax)
    Game().FishGenerator->MaxFishAtWorld = *std::exchange(_usualMax, {});
}

Task<> ChangeFishGenerator::HoldBackAsync(Ref<Swimmer> swimmer) {
  const float speed = std::exchange(swimmer->Speed, 0);
  co_await Seconds(WaitTime);
  // The fish may have gone during the wait, so the reference is tested again.
  if (swimmer) swimmer->Speed = speed;
}

void FishGeneratorPlugin_Freezebomb::Created() {
  Game().EvtFreezeBombActive.Subscribe([this] { Freeze(true); }).EndWith(*this);
  Game().EvtFreezeBombDeactive.Subscribe([this] { Freeze(false); }).EndWith(*this);
}

void FishGeneratorPlugin_Freezebomb::Freeze(bool isFrozen) {
  FishGenerator& generator = *Game().FishGenerator;
  if (Game().GetState() == GameMain::State::Normal)
    isFrozen ? generator.StopFishGenerate() : generator.StartFishGenerate();
  if (!isFrozen) {
    for (const Ref<Swimmer>& swimmer : std::exchange(_stopped, {})) {
      if (swimmer) swimmer->Go();
    }
  }
  auto freeze = [=, this](Swimmer& swimmer) {
    // Only swimmers stopped here are remembered, so a thaw does not set off those that already
    // stood. Behaviours are paused and resumed for both.
    if (isFrozen && swimmer.CurrentState() == Swimmer::State::Swim) {
      swimmer.StopImm();
      _stopped.emplace_back(swimmer);
    }
    for (IFishAI* behaviour : swimmer.GetObject().GetAll<IFishAI>())
      isFrozen ? behaviour->Pause() : behaviour->Resume();
  };
  for (const auto& [id, fish] : generator.LivingFish()) freeze(fish->swimmer());
  for (const Ref<Swimmer>& leader : generator.LeadersAll()) freeze(*leader);
}

}  // namespace tidewheel::fishing
