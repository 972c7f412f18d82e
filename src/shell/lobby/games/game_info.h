#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/record.h"
#include "engine/stream/subject.h"
#include "net/balance_data.h"
#include "net/events/newest.h"

// What the server tells about its games.
namespace tidewheel::shell {

using net::CurrencyType;

struct GameInfo {
  std::string id;
  std::string name;  // the key of all that belongs to the game
  std::string bet_type;
  int vip_locked_until = 0;  // the VIP level that the player needs
  std::string old_name;
  bool IsRoom = false;  // played with others in a room; the catalogue knows

  CurrencyType BetType() const;
  // The key of its pictures and downloads in the VIP hall.
  const std::string& OldName() const { return old_name.empty() ? name : old_name; }
};
BOOST_DESCRIBE_STRUCT(GameInfo, (), (id, name, bet_type, vip_locked_until, old_name))

// One of the rooms of a game, for players of different means.
struct LobbyGameLevelInfo {
  std::string id, game_zone_id, title;
  std::vector<int64_t> bets;  // the lowest first
  int locked_until = 0;       // the player level that it takes

  // 0 where the server names no bets.
  int64_t MinBet() const { return bets.empty() ? 0 : bets.front(); }
  int64_t MaxBet() const { return bets.empty() ? 0 : bets.back(); }
};
BOOST_DESCRIBE_STRUCT(LobbyGameLevelInfo, (), (id, game_zone_id, title, bets, locked_until))

// A game of the lobby. Times are the server's.
struct LobbyGameInfo : GameInfo {
  int64_t coming_until = 0, experience_until = 0, public_until = 0;  // its stages, one after the other
  int64_t experience_gem = 0;                                        // what it costs to play a preview
  bool paid_for_unlock_exp = false;
  int level_locked_until = 0;  // the player level that it takes
  int64_t unlock_gem = 0;      // what it costs to play before that
  bool paid_for_unlock = false;
  std::vector<LobbyGameLevelInfo> game_levels;

  Signal Changed;  // after each Update

  // None when it has no such level.
  const LobbyGameLevelInfo* GetLevelInfo(std::string_view levelId) const;
  // By the event that is being handled: takes over all but what names the game, unless that is out of date.
  void Update(const LobbyGameInfo& newer);

 private:
  net::Newest _told;
};
BOOST_DESCRIBE_STRUCT(LobbyGameInfo, (GameInfo),
                      (coming_until, experience_until, public_until, experience_gem, paid_for_unlock_exp,
                       level_locked_until, unlock_gem, paid_for_unlock, game_levels))

// A game of the VIP hall, which has one level there.
struct VipGameInfo : GameInfo {
  std::string game_zone_id, level_id, level_name;
  int64_t min_bet = 0;
};
BOOST_DESCRIBE_STRUCT(VipGameInfo, (GameInfo), (game_zone_id, level_id, level_name, min_bet))

struct VipLobbyData {
  int64_t exchange_base = 0, max_chip = 0, min_box = 0;
  bool enable_tournament = false;
  std::vector<std::shared_ptr<VipGameInfo>> games;
};
BOOST_DESCRIBE_STRUCT(VipLobbyData, (), (exchange_base, max_chip, min_box, enable_tournament, games))

struct Roommate {
  int64_t id = 0;
  int seat = 0;
  std::string avatar;
};
BOOST_DESCRIBE_STRUCT(Roommate, (), (id, seat, avatar))

// A room of a game that is played with others.
struct GameRoomInfo {
  std::string id, game_zone_id, level_id, name;
  std::vector<int> progress;  // which chests are open
  std::vector<Roommate> roommates;
  bool is_official = false;
};
BOOST_DESCRIBE_STRUCT(GameRoomInfo, (), (id, game_zone_id, level_id, name, progress, roommates, is_official))

}  // namespace tidewheel::shell
