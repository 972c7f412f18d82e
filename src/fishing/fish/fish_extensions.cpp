/*
 * Adjusts a fish's depth, odds, death and bomb targets through components beside it. Most do their
 * work once, as they are created or started, by writing to the Fish. FishEx_RndPosSTB also
 * remembers what it drew, because ShowDeath needs the same kinds in the same slots when the fish
 * is killed.
 */
#include "fishing/fish/fish_extensions.h"

#include "core/data/collections.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "fishing/effects/small_effects.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void FishEx_DepthSet::Started() {
  GetObject().SetPosition(AtDepth(GetObject().Position().XY(), DepthGlobal));
  GetObject().Remove(*this);
}

void FishEx_OddsMulti::Created() {
  if (OddsMulti < 1) LogError(LogName(), "OddsMulti is {}, and should be 1 or more", OddsMulti);
}

void RandomOddsNum::Started() {
  GetObject().GetNeeded<Fish>().Odds = static_cast<int>(Random::Int(MinOdds, MaxOdds));
}

void RandomFishOdds::Started() {
  if (Prefab_RandomsFish.empty()) return;
  const Ref<Fish> kind = core::RandomItem(Prefab_RandomsFish);
  if (!kind) return LogError(LogName(), "an entry of Prefab_RandomsFish is empty");
  Fish& fish = GetObject().GetNeeded<Fish>();
  fish.Odds = kind->Odds;
  fish.Prefab_GoAniDead = kind->Prefab_GoAniDead;
}

void FishEx_RndPosSTB::Created() {
  if (TsLocalPos.empty()) LogError(LogName(), "localPos names no slots");
  if (FishAniConnect.size() <= 2) LogError(LogName(), "FishAniConnect needs more than two kinds");
  Fish& fish = GetObject().GetNeeded<Fish>();
  fish.EvtFishKilled.Subscribe([this, &fish] { ShowDeath(fish); }).EndWith(*this);
  // Both are cleared because the loop adds to them: three slots with odds 10, 15 and 20 make a
  // bomb of 45.
  fish.Odds = 0;
  fish.Prefab_SameTypeBombAffect.clear();
  // Drawing from a copy leaves the list whole, and no entry fills two slots.
  std::vector<FishToAni> left = FishAniConnect;
  for (const Ref<Object>& slot : TsLocalPos) {
    const FishToAni& kind = _drawn.emplace_back(TakeRandom(left));
    World::Get().Copy(*kind.Prefab_Ani, slot.Get());
    fish.Odds += kind.Prefab_fish->Odds;
    fish.Prefab_SameTypeBombAffect.push_back(kind.Prefab_fish);
  }
}

void FishEx_RndPosSTB::ShowDeath(const Fish& fish) const {
  Object& holder = MakeForAWhile("goSameTypeBombDieAni", fish.TimeDieAnimation);
  // The holder is placed before its children, as moving it later would carry them along. It hangs
  // under the game's object, so the dying animations do not depend on the fish.
  holder.SetPosition(AtDepth(GetObject().Position().XY(), Defines::GlobleDepth_DieFish));
  holder.SetRotation(GetObject().Rotation());
  for (size_t slot = 0; slot < _drawn.size(); ++slot) {
    Object& dying = World::Get().Copy(*_drawn[slot].Prefab_AniDie, &holder);
    dying.SetPosition(AtDepth(TsLocalPos[slot]->Position().XY(), Defines::GlobleDepth_DieFish - 0.01f));
    dying.SetRotation(TsLocalPos[slot]->Rotation());
  }
}

}  // namespace tidewheel::fishing
