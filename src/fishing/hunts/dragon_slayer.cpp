/*
 * Keeps one stored score for each seat, and lets that decide all else: while it is nonzero the
 * seat is owed a slayer, and the fish that swims is just a copy that can be made again from it. A
 * kill that earns stores the score and sends out the slayer; the blade's Sensor reports touches
 * back to DragonSlayer, which pays and sets the score to 0. The score has to be stored before the
 * slayer is made, and has to outlast the kill that ends it.
 */
#include "fishing/hunts/dragon_slayer.h"

#include "core/scene/scene_objects.h"
#include "fishing/effects/small_effects.h"
#include "fishing/fish/fish_extensions.h"
#include "fishing/game/bullet.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/hunts/big_board.h"

namespace tidewheel::fishing {

void DragonSlayer::Created() {
  GameMain& game = Game();
  for (auto& score : _scores) game.BSSetting().Mend(score);
  // Uses the same test as the kill handler, so the odds change just for a kill that would earn a
  // slayer.
  auto harder = [this](Player& killer, Bullet&, Fish& fish, Fish&) {
    return HitProcessor::OperatorOddFix{.Val = Earns(killer, fish) ? AverageOddsOfSlayable() : 0};
  };
  game.Hits.AddFunc_Odd(*this, harder, {});
  auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(*this); };
  on(game.EvtFishKilled,
     [this](Player& killer, Bullet& bullet, Fish& fish) { Handle_FishKilled(killer, bullet, fish); });
  on(game.EvtMainProcess_FirstEnterScene, [this] {
    GenerateStored();
    WeighSlayable();
  });
  on(game.EvtMainProcess_FinishPrelude, [this] { GenerateStored(); });
  on(game.EvtBGClearAllData_Before, [this] {
    for (int seat = 0; seat < Defines::MaxNumPlayer; ++seat) TakeAway(seat);
  });
}

bool DragonSlayer::Earns(const Player& killer, const Fish& fish) const {
  return fish.TypeIndex == Prefab_FishToGenerateDragonSlayer->TypeIndex && _scores[killer.Idx].Val() == 0;
}

int DragonSlayer::AverageOddsOfSlayable() const {
  int sum = 0;
  for (const Ref<Fish>& kind : Prefab_SlayFish) {
    const auto* random = kind->GetObject().Get<RandomOddsNum>();
    // Random odds count by their average. Two kinds at 40 and 61 give 101 / 2 = 50, as the
    // division drops the fraction.
    sum += random ? random->AverageOdds() : kind->Odds;
  }
  return Prefab_SlayFish.empty() ? 0 : sum / static_cast<int>(Prefab_SlayFish.size());
}

void DragonSlayer::Handle_FishKilled(Player& killer, const Bullet& bullet, const Fish& fish) {
  if (!Earns(killer, fish)) return;
  _scores[killer.Idx].SetVal(bullet.Score);
  GenerateDragonSlayer(killer);
  ShowBigBoardsAsync(*PrefabGO_EfBigViewer, GetObject(), killer).Forget();
}

void DragonSlayer::WeighSlayable() const {
  std::vector<FishGenerateData>& table = Game().FishGenerator->FishGenerateUniqueDatas;
  for (const Ref<Fish>& kind : Prefab_SlayFish) {
    auto entry = std::ranges::find(table, kind, &FishGenerateData::Prefab_Fish);
    // Changes the generator's own table; a kind with no entry there is passed over.
    if (entry != table.end()) entry->Weight = GenerateRate_SlayFish;
  }
}

void DragonSlayer::GenerateStored() {
  for (const Ref<Player>& seat : Game().Players()) {
    if (_scores[seat->Idx].Val() != 0) GenerateDragonSlayer(*seat);
  }
}

void DragonSlayer::GenerateDragonSlayer(Player& seat) {
  if (_scores[seat.Idx].Val() == 0)
    return LogWarning("DragonSlayer", "seat {} has no score for a slayer", seat.Idx);
  Ref<Fish>& slayer = _slayers[seat.Idx];
  // A slayer that can no longer be attacked is replaced, which lets the same stored score bring it
  // back.
  if (slayer && slayer->Attackable) return;
  FishGenerator& generator = *Game().FishGenerator;
  slayer = World::Get().Copy(*Prefab_DragonSlayer, &generator.GetObject());
  generator.SendOff(slayer->swimmer(), seat.GetObject().Position().XY(), seat.GetObject().Up().XY());
  auto* blade = slayer->GetObject().GetInChildren<FishEx_DragonSlayer>();
  if (!blade) return LogError("DragonSlayer", "the slayer has no FishEx_DragonSlayer");
  blade->Owner = seat;
  blade->Creator = this;
  core::SetText(blade->GetObject(), "TextPlayerId", std::to_string(seat.Idx + 1));
}

void DragonSlayer::On_FishExDragonSlayerTouchFish(Fish& touched, Player& owner) {
  const int64_t score = _scores[owner.Idx].Val();
  // Score 0 turns away further touches once the slayer has paid, so one slayer kills one fish.
  if (score == 0 || !touched.Attackable || !IsAmong(touched, Prefab_SlayFish)) return;

  // Who hears of a kill asks its bullet for the score.
  Bullet& record = World::Get().Make("SlayerBullet", &GetObject()).Add<Bullet>();
  record.Score = score;
  record.Owner = owner;
  touched.OddBonus = touched.Odds;
  // The stored score is still nonzero here, so Earns is false for this seat while the kill is
  // handled.
  touched.Kill(owner, record, 0);
  record.GetObject().Destroy();
  // Odds of 60 at score 100 pay 6000.
  owner.GainScore(touched.Odds * score);
  TakeAway(owner.Idx);
  DropEffect(*Ef_DragonKilled, touched.GetObject());
}

void DragonSlayer::TakeAway(int seat) {
  _scores[seat].SetVal(0);
  if (_slayers[seat]) _slayers[seat]->Clear();
}

void FishEx_DragonSlayer::Created() {
  auto touch = [this](Trigger& other) {
    Fish* fish = other.GetObject().Get<Fish>();
    // Owner is set before Creator, so testing Creator covers both.
    if (fish && Creator) Creator->On_FishExDragonSlayerTouchFish(*fish, *Owner);
  };
  GetObject().GetNeeded<Sensor>().Entered.Subscribe(touch).EndWith(*this);
}

}  // namespace tidewheel::fishing
