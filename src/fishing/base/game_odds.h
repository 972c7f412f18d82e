#pragma once

#include <array>
#include <span>
#include <vector>

#include "fishing/base/defines.h"

namespace tidewheel::fishing {

struct FishOddsData {
  uint32_t ID = 0;
  int Odds = 0;
};

// Decides which fish a bullet kills. Whatever it has touched, a shot returns on average all of its cost but
// the house's share, the gain ratio.
class GameOdds {
 public:
  float GainRatio() const { return _gainRatio; }
  // A share above 0 is multiplied by the DifficultFactor.
  void SetGainRatio(float ratio) { _gainRatio = ratio > 0 ? ratio * DifficultFactor : ratio; }
  void SetDifficulty(GameDifficult level) { SetGainRatio(GainRatios.at(static_cast<size_t>(level))); }
  void SetArena(ArenaType arena) {
    GainRatioConditFactor = GainRatioConditFactors.at(static_cast<size_t>(arena));
  }
  // The window of the GainAdjuster that a new machine begins with.
  static int CoinPresent(ArenaType arena) { return 21 + static_cast<int>(arena); }

  // Those that die. Unless the first does, none of the others; and odds below 2 never die.
  std::vector<FishOddsData> OneBulletKillFish(FishOddsData fishFirst,
                                              std::span<const FishOddsData> otherFish = {});

  // A draw with this chance. The first is raised while a boost lasts.
  bool IsHitInOne(float chance);
  static bool IsHitInOne2(float chance);

  float DifficultFactor = 1;
  std::array<float, 5> GainRatios{0.0005f, 0.001f, 0.002f, 0.02f, 0.04f};  // by difficulty
  // What is left of the share where a shot is at large odds: by arena, and now.
  std::array<float, 3> GainRatioConditFactors{1, 0.5f, 0.2f};
  float GainRatioConditFactor = 1;
  // A draw counts as `Boost` tries, until the count has fallen to 1.
  float Boost = 1;
  int BoostCount = 0;

 private:
  float _gainRatio = 0.0005f;
};

}  // namespace tidewheel::fishing
