/*
 * Reads the server's word for a bet, finds a level by its id, and merges newer data into a game
 * that others already hold.
 */
#include "shell/lobby/games/game_info.h"

#include <algorithm>

namespace tidewheel::shell {

// An empty or unknown word counts as coins.
CurrencyType GameInfo::BetType() const {
  if (bet_type == "gems" || bet_type == "gem") return CurrencyType::Gem;
  if (bet_type == "box") return CurrencyType::Box;
  if (bet_type == "chip") return CurrencyType::Chip;
  return CurrencyType::Coin;
}

// The result points into game_levels, which Update replaces: don't keep it across one.
const LobbyGameLevelInfo* LobbyGameInfo::GetLevelInfo(std::string_view levelId) const {
  auto found = std::ranges::find(game_levels, levelId, &LobbyGameLevelInfo::id);
  return found == game_levels.end() ? nullptr : &*found;
}

void LobbyGameInfo::Update(const LobbyGameInfo& newer) {
  if (!_told.Take()) return;
  bet_type = newer.bet_type;
  vip_locked_until = newer.vip_locked_until;
  old_name = newer.old_name;
  coming_until = newer.coming_until;
  experience_until = newer.experience_until;
  public_until = newer.public_until;
  experience_gem = newer.experience_gem;
  paid_for_unlock_exp = newer.paid_for_unlock_exp;
  level_locked_until = newer.level_locked_until;
  unlock_gem = newer.unlock_gem;
  paid_for_unlock = newer.paid_for_unlock;
  game_levels = newer.game_levels;
  // Sent after the last field, so that listeners read the new state whole.
  Changed.Send();
}

}  // namespace tidewheel::shell
