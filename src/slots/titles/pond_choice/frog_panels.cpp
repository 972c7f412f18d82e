/*
 * Writes the free games and multipliers of a frog into its texts. Enabled puts the scene's values
 * back, and the other methods then change what is shown, so they have to come after the window has
 * opened.
 */
#include "slots/titles/pond_choice/frog_panels.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"

namespace tidewheel::pond_choice {

namespace {

constexpr int freeGamesGroup[] = {25, 20, 15, 13, 10};

}  // namespace

void PondChoiceBonusChoice::Enabled() {
  freeTimes->SetText(std::to_string(originalCount));
  legacy::SetActive(boosts, true);
}

void PondChoiceBonusChoice::RemoveMultiplier(int index) {
  if (index < 0 || index >= std::ssize(boosts))
    return LogError("PondChoiceBonusChoice", "{} has no multiplier {}", GetObject().Path(), index);
  legacy::SetActive(boosts[index], false);
}

TweenSequence PondChoiceBonusChoice::AddFreeGames(int games, double seconds) const {
  // The text itself holds the count: with 15 shown, 5 more games run from 15 to 20.
  const int shown = FromJson<int>(Json(freeTimes->GetText()));
  return core::TwNumber(freeTimes, shown + games, seconds, shown);
}

void PondChoiceMysteryChoice::SetMysteryChoice(const Json& prizes) {
  const int times = core::GetInt(prizes, "times_group", -1), group = core::GetInt(prizes, "boosts_group", -1);
  if (times >= 0 && times < std::ssize(freeGamesGroup))
    freeTimes->SetText(std::to_string(freeGamesGroup[times]));
  // The group is the index of its first entry, so groups overlap: with 3 boosts and a pool of 5,
  // groups 0 to 2 fit, and group 1 takes entries 1 to 3.
  if (group < 0 || group + boosts.size() > multiplierPool.size()) return;
  for (size_t i = 0; i < boosts.size(); ++i)
    boosts[i]->GetInChildren<Text>(true)->SetText(multiplierPool[group + i]);
}

}  // namespace tidewheel::pond_choice
