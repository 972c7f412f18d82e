#pragma once

#include "net/balance_data.h"

namespace tidewheel::tournaments {

// A match: for a while, those who have signed up compete in one game.
struct TournamentGameInfo {
  int id = 0;
  int upper_number = 0, registered_number = 0;  // of players
  bool registered = false;                      // this player
  int64_t end_at = 0, start_at = 0;             // on the server's clock
  std::string game_name, old_game_name;
  net::Assets cost, total_rewards;
  // By the name of a ranking, what each of its places gets, from the first on.
  std::vector<std::pair<std::string, std::vector<net::Assets>>> rewards;

  // The name by which the game's pictures are found.
  const std::string& GameNameMapAssets() const { return old_game_name.empty() ? game_name : old_game_name; }
};
BOOST_DESCRIBE_STRUCT(TournamentGameInfo, (),
                      (id, upper_number, registered_number, registered, end_at, start_at, game_name,
                       old_game_name, cost, total_rewards, rewards))

struct TournamentData {
  std::vector<TournamentGameInfo> matches;
};
BOOST_DESCRIBE_STRUCT(TournamentData, (), (matches))

}  // namespace tidewheel::tournaments
