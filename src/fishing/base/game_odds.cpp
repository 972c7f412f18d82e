/*
 * Draws which fish die from one shot, so that the average payout is the cost less the house's
 * share. The first fish is drawn at a chance that allows for the others; only if it dies are they
 * drawn, one by one. All these draws go through IsHitInOne, so each uses up a boost while one
 * lasts.
 */
#include "fishing/base/game_odds.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"

namespace tidewheel::fishing {

namespace {

constexpr int largeOdds = 100;

bool HasOdds(const FishOddsData& fish) {
  if (fish.Odds <= 1) LogWarning("GameOdds", "fish {} has odds of {}", fish.ID, fish.Odds);
  return fish.Odds > 1;
}

}  // namespace

bool GameOdds::IsHitInOne2(float chance) { return Random::Float(0, 1) < chance; }

bool GameOdds::IsHitInOne(float chance) {
  // Above 1, the base of the power below would be negative, which gives NaN for a fractional
  // Boost.
  chance = std::min(chance, 1.f);
  if (BoostCount < 2) return IsHitInOne2(chance);
  --BoostCount;
  // The chance that at least one of `Boost` tries hits: 0.1 with a Boost of 2 becomes 1 - 0.9 *
  // 0.9 = 0.19.
  return IsHitInOne2(1 - std::pow(1 - chance, Boost));
}

std::vector<FishOddsData> GameOdds::OneBulletKillFish(FishOddsData fishFirst,
                                                      std::span<const FishOddsData> otherFish) {
  if (!HasOdds(fishFirst)) return {};
  int sum = fishFirst.Odds;
  for (const FishOddsData& other : otherFish) {
    HasOdds(other);
    sum += other.Odds;
  }
  const bool isReduced = _gainRatio > 0 && sum >= largeOdds;
  const float returned = 1 - (isReduced ? _gainRatio * GainRatioConditFactor : _gainRatio);
  const auto first = static_cast<float>(fishFirst.Odds), all = static_cast<float>(sum);
  // With odds of 10 and 30 and no share this is 50 / 800 = 0.0625, and the second then dies at 10
  // / 50 = 0.2: 0.0625 * (10 + 0.2 * 30) = 1, the whole cost.
  if (!IsHitInOne(returned * (all + first) / (2 * all * first))) return {};

  // With this chance, the others pay just what the first leaves of the return.
  std::vector<FishOddsData> killed{fishFirst};
  for (const FishOddsData& other : otherFish) {
    if (IsHitInOne(first / (all + first))) killed.push_back(other);
  }
  return killed;
}

}  // namespace tidewheel::fishing
