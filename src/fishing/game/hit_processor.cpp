#include "fishing/game/hit_processor.h"

#include <set>

#include "fishing/game/bullet.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

namespace {

constexpr float blastOfNet = 0.6f;  // the part of its radius that catches
constexpr float secondsBetweenDeaths = 0.5f;

// The normal fish that can be hit within this distance of a bullet.
std::vector<Fish*> NormalFishAround(const Bullet& bullet, float radius) {
  std::vector<Fish*> found;
  for (Trigger* met : Trigger::SphereCast(fishTriggers, bullet.GetObject().Position().XY(), radius)) {
    Fish* fish = met->GetObject().Get<Fish>();
    if (fish && fish->Attackable && fish->IsNormal()) found.push_back(fish);
  }
  return found;
}

}  // namespace

void HitProcessor::AddFunc_Odd(Scoped& owner, Func_GetOdd dieRatio, Func_GetOdd bonus) {
  if (dieRatio) _dieRatioModifiers.push_back({owner, std::move(dieRatio)});
  if (bonus) _bonusModifiers.push_back({owner, std::move(bonus)});
}

int HitProcessor::Modified(const std::vector<Modifier>& modifiers, Bullet& bullet, Fish& fish, Fish& causer) {
  int odds = fish.Odds, factor = 1;
  for (const Modifier& modifier : modifiers) {
    auto fix = modifier.owner ? modifier.getFix(*bullet.Owner, bullet, fish, causer) : std::nullopt;
    if (fix && fix->Op == Operator::Add) odds += fix->Val;
    if (fix && fix->Op == Operator::LastModule) factor *= fix->Val;
  }
  return odds * factor;
}

int HitProcessor::GetFishOddForDieRatio(Bullet& bullet, Fish& fish, Fish& causer) const {
  return Modified(_dieRatioModifiers, bullet, fish, causer);
}

int HitProcessor::GetFishOddBonus(Bullet& bullet, Fish& fish, Fish& causer) const {
  return Modified(_bonusModifiers, bullet, fish, causer);
}

void HitProcessor::ProcessHit(Bullet& bullet, Fish& fish) {
  if (!fish.Attackable) return;
  if (fish.IsNormal()) return Process_NormalFish(bullet, fish);
  if (fish.HittableTypeS == "AreaBomb") return Process_AreaBomb(bullet, fish);
  if (fish.HittableTypeS == "SameTypeBomb") return Process_FishTypeBomb2(bullet, fish);
  if (fish.HittableTypeS == "SameTypeBombEx") return Process_FishTypeBombEx(bullet, fish);
  if (fish.HittableTypeS == "FreezeBomb") return Process_FreezeBomb(bullet, fish);
  Evt_HitExtension.Raise(bullet, fish);
}

void HitProcessor::Process_NormalFish(Bullet& bullet, Fish& first) {
  Player& killer = *bullet.Owner;
  std::vector<FishOddsData> others;
  for (Fish* other : NormalFishAround(bullet, bullet.RadiusStandardBoom * blastOfNet)) {
    if (other != &first && !other->HitByBulletOnly)
      others.push_back({other->ID(), GetFishOddForDieRatio(bullet, *other, first)});
  }
  const int dieOdds = GetFishOddForDieRatio(bullet, first, first);

  int64_t win = 0;
  float delay = 0;
  const auto& living = Game().FishGenerator->LivingFish();
  for (const FishOddsData& killed : Game().Odds.OneBulletKillFish({first.ID(), dieOdds}, others)) {
    auto found = living.find(killed.ID);
    if (found == living.end()) continue;  // somebody who heard of an earlier death has cleared it
    Fish& fish = *found->second;
    fish.OddBonus = GetFishOddBonus(bullet, fish, first);
    win += bullet.Score * fish.OddBonus;
    fish.Kill(killer, bullet, std::exchange(delay, delay + secondsBetweenDeaths));
  }
  Evt_Hit.Raise(dieOdds == 0, killer, bullet, first);
  Pay(win, bullet, first);
  Evt_HitResult.Raise(!first.Attackable, killer, bullet, first);
}

void HitProcessor::Process_AreaBomb(Bullet& bullet, Fish& bomb) {
  Group group;
  for (Fish* fish : NormalFishAround(bullet, bomb.AreaBombRadius)) {
    Join(group, bullet, *fish, bomb);
    if (group.bonus > bomb.AreaBombOddLimit) break;
  }
  Explode(group, bullet, bomb,
          [&](int64_t win) { Game().EvtFishBombKilled.Raise(*bullet.Owner, win, bullet); });
}

void HitProcessor::Process_FishTypeBomb2(Bullet& bullet, Fish& bomb) {
  Group group;
  Join(group, bullet, bomb, bomb);
  for (const Ref<Fish>& kind : bomb.Prefab_SameTypeBombAffect) JoinKind(group, bullet, kind->TypeIndex, bomb);
  Explode(group, bullet, bomb,
          [&](int64_t win) { Game().EvtSameTypeBombKiled.Raise(*bullet.Owner, win, bullet); });
}

void HitProcessor::Process_FishTypeBombEx(Bullet& bullet, Fish& bomb) {
  Group group;
  Join(group, bullet, bomb, bomb);
  std::set<int> taken;
  for (Fish* link : Game().FishGenerator->SameTypeBombs()) {
    Join(group, bullet, *link, bomb);
    for (const Ref<Fish>& kind : link->Prefab_SameTypeBombAffect) {
      if (taken.insert(kind->TypeIndex).second) JoinKind(group, bullet, kind->TypeIndex, *link);
    }
  }
  Explode(group, bullet, bomb,
          [&](int64_t win) { Game().EvtSameTypeBombExKiled.Raise(*bullet.Owner, win, bullet); });
}

void HitProcessor::Process_FreezeBomb(Bullet& bullet, Fish& bomb) {
  Group group;
  Join(group, bullet, bomb, bomb);
  Explode(group, bullet, bomb, [](int64_t) {
    Game().IsMainProcessPause = true;
    Game().EvtFreezeBombActive.Raise();
  });
}

void HitProcessor::Join(Group& group, Bullet& bullet, Fish& fish, Fish& causer) const {
  fish.OddBonus = GetFishOddBonus(bullet, fish, causer);
  group.fish.push_back(&fish);
  group.bonus += fish.OddBonus;
  group.dieOdds += GetFishOddForDieRatio(bullet, fish, causer);
}

void HitProcessor::JoinKind(Group& group, Bullet& bullet, int typeIndex, Fish& causer) const {
  for (Fish* fish : Game().FishGenerator->FishOfKind(typeIndex)) {
    if (fish->Attackable && fish->IsNormal()) Join(group, bullet, *fish, causer);
  }
}

void HitProcessor::Explode(const Group& group, Bullet& bullet, Fish& bomb,
                           const std::function<void(int64_t win)>& announce) {
  Player& killer = *bullet.Owner;
  const bool isMiss = group.dieOdds == 0;
  const bool goesOff = !isMiss && !Game().Odds.OneBulletKillFish({0, group.dieOdds}).empty();
  Evt_Hit.Raise(isMiss, killer, bullet, bomb);
  if (!goesOff) return;

  const int64_t win = bullet.Score * group.bonus;
  bomb.Kill(killer, bullet, 0);
  announce(win);  // before the others, whose own panels that of an area bomb keeps away
  for (Fish* fish : group.fish) fish->Kill(killer, bullet, 0);
  Pay(win, bullet, bomb);
  Evt_HitResult.Raise(true, killer, bullet, bomb);
}

// The bullet is back in its pool by now, but unchanged until its next flight.
void HitProcessor::Pay(int64_t win, Bullet& bullet, Fish& first) {
  if (win == 0) return;
  Player& killer = *bullet.Owner;
  killer.GainScore(win);
  Game().Evt_PlayerGainScoreFromFish.Raise(killer, win, first, bullet);
  if (bullet.IsLockingFish) Game().EvtKillLockingFish.Raise(killer);
}

}  // namespace tidewheel::fishing
