/*
 * Ties the cups to the keys they are stored under, and sets up the records at the first start.
 */
#include "fishing/menus/player_records.h"

#include <array>

#include "fishing/game/game_main.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

PlayersData<bool> PlayerRecords::Earned(Achieve achievement) {
  constexpr std::array<const char*, cups> names{
      "BLV5",        "BLV10",          "BLV20",         "BLV30",          "BLV40",
      "NotLuck10",   "NotLuck20",      "Luck10",        "Luck20",         "GameFirstShark",
      "CatchFish20", "CatchLantern50", "CatchShark100", "CatchEveryFish", "Gold500",
      "Gold1000",    "Gold10000",      "Gold100000",    "Gold1000000"};
  // Cups count from 1 and the names from 0, in the same order: Miss10 is 6 and takes names[5],
  // "NotLuck10".
  return PlayersData<bool>(names.at(static_cast<size_t>(achievement) - 1));
}

void PlayerRecords::CountScoreAsKnown(int64_t score) {
  for (auto [achievement, goal] : moneyCups) {
    // AwardCups passes over a cup that is already earned, so none of these pops up.
    if (score * Game().BetUnit >= goal) Earned(achievement).SetVal(true);
  }
}

std::optional<size_t> Moudle_FileRead::PlaceOf(int typeIndex) const {
  for (size_t place = 0; place < Prefab_AllFish.size(); ++place) {
    if (Prefab_AllFish[place]->TypeIndex == typeIndex) return place;
  }
  return std::nullopt;
}

// All other records begin as 0, which is what an absent one reads as.
void Moudle_FileRead::Created() {
  PlayersData<bool> firstRun("firstRun");
  if (firstRun.Val()) return;
  firstRun.SetVal(true);
  // An absent id would read as 0, while ServerNews takes an id only in place of noGameID.
  GameID.SetVal(noGameID);
  for (auto* record : {&GameFirstRun, &EveryReward, &FirstChangeName, &First_Recharge, &First_ReceiveCoin})
    record->SetVal(true);
  CountScoreAsKnown(MobileInterface::GetPlayerScore());
}

}  // namespace tidewheel::fishing
