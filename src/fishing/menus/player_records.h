#pragma once

#include "fishing/base/persistent_data.h"
#include "fishing/game/fish.h"

namespace tidewheel::fishing {

// By the number of its cup.
enum class Achieve {
  LV5 = 1,
  LV10,
  LV20,
  LV30,
  LV40,
  Miss10,
  Miss20,
  Hit10,
  Hit20,
  SharkF,
  Fish20,
  Lantern50,
  Shark100,
  EveryFish,
  Gold500,
  Gold1000,
  Gold10000,
  Gold100000,
  Gold1000000
};

// What a phone keeps of its player.
struct PlayerRecords {
  static constexpr int cups = static_cast<int>(Achieve::Gold1000000);
  static PlayersData<bool> Earned(Achieve achievement);
  // The cups for a level, and those for money in his hands: their names count that in thousands.
  static constexpr std::pair<Achieve, int> levelCups[] = {
      {Achieve::LV5, 5}, {Achieve::LV10, 10}, {Achieve::LV20, 20}, {Achieve::LV30, 30}, {Achieve::LV40, 40}};
  static constexpr std::pair<Achieve, int64_t> moneyCups[] = {{Achieve::Gold500, 500'000},
                                                              {Achieve::Gold1000, 1'000'000},
                                                              {Achieve::Gold10000, 10'000'000},
                                                              {Achieve::Gold100000, 100'000'000},
                                                              {Achieve::Gold1000000, 1'000'000'000}};
  // What he has brought along is nothing to celebrate.
  static void CountScoreAsKnown(int64_t score);
  // 1 once the kind at this place of Moudle_FileRead's list was caught.
  static PlayersData<int> GameEveryFish(size_t place) {
    return PlayersData<int>("GameEveryFish" + std::to_string(place));
  }

  static constexpr uint32_t noGameID = UINT32_MAX;
  static inline PlayersData<bool> GameFirstRun{"GameFirstRun"};  // he has no id yet
  static inline PlayersData<uint32_t> GameID{"GameID"};
  static inline PlayersData<int> GameLevel{"GameLevel"};

  static inline PlayersData<int> MissHitSum{"MissHitSum"}, HitSum{"HitSum"};  // in a row
  static inline PlayersData<int> GameFishSum{"GameFishSum"};
  static inline PlayersData<int> GameSharkSum{"GameSharkSum"}, GameLanternSum{"GameLanternSum"};

  static inline PlayersData<bool> EveryReward{"EveryReward"};
  static inline PlayersData<int> EveryRewardDays{"EveryRewardDays"};  // from 1 to 7, once one has come
  // What he hasn't done yet.
  static inline PlayersData<bool> FirstChangeName{"FirstChangeName"}, First_Recharge{"First_Recharge"};
  static inline PlayersData<bool> First_ReceiveCoin{"First_ReceiveCoin"};
};

// Gives the records their first values, at the first start on a device.
class Moudle_FileRead : public Component, public PlayerRecords {
 public:
  // In the list; none for a kind that isn't there.
  std::optional<size_t> PlaceOf(int typeIndex) const;

  std::vector<Ref<Fish>> Prefab_AllFish;

 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(Moudle_FileRead, (Component), (Prefab_AllFish), (), ())
};

}  // namespace tidewheel::fishing
