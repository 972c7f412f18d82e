/*
 * Joins the content's games and lobby nodes with what is kept of the player and the house: levels,
 * paid marks, sessions and the time of opening. InfoOf makes a game's info afresh from these at
 * each call; the lobby, the unlocking, the notice after leaving a game and the check of a zone
 * share it, so they agree on what is locked. MakeLobby sorts the nodes, drops idle signs and then
 * spreads tiles over grids, each step relying on the one before. For play, FindZone turns an id
 * into a Zone, which IsOpen holds against the player and the time.
 */
#include "server/lobby/lobby.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <vector>

#include "engine/json/record.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/slots/bets.h"

namespace tidewheel::server {
namespace {

constexpr int64_t gemsForALevel = 5;
constexpr size_t mostInVipHall = 8;
constexpr int tilesInGrid = 4;

// The level that the game's place asks for: its grid says it.
int64_t LevelOfPlace(Casino& casino, const Json& game) {
  for (Json grid : casino.data["lobby"]) {
    if (game["node"].IsNone() || grid["name"] != game["node"]["parent"]) continue;
    // Places count from the grid's own order: with the grid at 120 and the game at 123, place is
    // 2, the third of the levels. So a game's order decides its lock as well as where it stands.
    const auto place = FromJson<int64_t>(game["order"]) - grid["order"].Integer() - 1;
    return FromJson<int64_t>(grid["levels"][static_cast<size_t>(place)]);
  }
  return 0;
}

// He has left it in the middle of a bet, and may go on with that, whatever the game asks for by now.
bool HasPlayWaiting(Casino& casino, std::string_view game) {
  return std::ranges::any_of(casino.KeptNames("sessions/"), [&](const std::string& id) {
    const Json session = casino.Kept("sessions/" + id);
    return session["game"] == Json(game) && !session["last"].IsNone() && !IsBetOver(session);
  });
}

// As the player sees it, who may have paid for it. Its stages end so many seconds after his first visit:
// "coming_in", "experience_in" and "public_in".
Json InfoOf(Casino& casino, std::string_view name) {
  const Json game = casino.data["games"][name];
  // The info is a copy, as what follows is meant for this player and must not get into the
  // content.
  Json info = game["info"].Copy(), house = casino.Kept("house");
  info.Set("name", name);
  // Level 0 stands for no lock, and then neither member is set. A lock at level 12 can be opened
  // for 60 gems.
  if (const int64_t level = LevelOfPlace(casino, game); level > 0) {
    info.Set("level_locked_until", level);
    info.Set("unlock_gem", level * gemsForALevel);
  }
  // The first info that is asked for fixes the opening, for the whole house: the stages of all
  // games count from this one moment.
  if (house["opened"].IsNone()) house.Set("opened", casino.Now());
  const int64_t opened = KeptTime(house, "opened", casino.Now());
  for (std::string stage : {"coming", "experience", "public"}) {
    Json seconds = info[stage + "_in"];
    // With "coming_in" 3600 and an opening at 1000, "coming_until" is 4600. A stage that the game
    // doesn't name gets no end.
    if (!seconds.IsNone()) info.Set(stage + "_until", opened + seconds.Integer());
  }
  // This lays the marks that Unlock has kept for the game over the info.
  SetAll(info, casino.Kept("paid_games")[name]);
  if (HasPlayWaiting(casino, name)) {
    // These marks go into the copy and not into "paid_games", so they lapse by themselves once the
    // bet is over.
    for (const char* paid : {"paid_for_unlock", "paid_for_unlock_exp"}) info.Set(paid, true);
  }
  return info;
}

// Whether he can go back there may have changed while he played.
void TellOfLockedGame(Casino& casino, const Occasion& left) {
  const std::string game = left.about["game"].Text();
  if (casino.data["games"][game].IsNone()) return;  // the house no longer has it
  const Json info = InfoOf(casino, game);
  // From his level on the game is open without any mark, so nothing can have closed behind him.
  if (casino.Kept("player")["level"]["level"].Integer() >= FromJson<int64_t>(info["level_locked_until"]))
    return;
  left.events.Append(Event("update_game_infos", Json::Object({{"games", Json::Array({info})}})));
}

// Those that are open to him come first; otherwise they stand by their own "order".
Json GetVipHall(Casino& casino, const Call&) {
  const auto level = FromJson<int64_t>(casino.Kept("player")["vip"]["vip_level"]);
  std::vector<std::pair<std::pair<bool, int64_t>, Json>> entries;
  for (auto [name, game] : casino.data["games"].Members()) {
    if (game["vip"].IsNone()) continue;
    Json entry = game["vip"].Copy();
    entry.Set("name", name);
    const bool isClosed = FromJson<int64_t>(entry["vip_locked_until"]) > level;
    // False sorts before true. At VIP level 3, a game locked until 2 with order 9 comes before one
    // locked until 5 with order 1. The order is read here, before the next line takes it out of
    // what the client gets.
    entries.emplace_back(std::pair(isClosed, FromJson<int64_t>(entry["order"])), entry);
    entry.RemoveMember("order");
  }
  std::ranges::stable_sort(entries, {}, &decltype(entries)::value_type::first);
  // The cut must come after the sort, so that closed games are the first to drop out.
  entries.resize(std::min(entries.size(), mostInVipHall));
  Json hall = casino.data["vip_hall"].Copy(), games = Json::Array();
  for (const auto& [place, entry] : entries) games.Append(entry);
  hall.Set("games", games);
  return Events({Event("render_vip_hall", hall)});
}

// The tag chooses between the preview and the full game, each with its own price and its own mark.
// A repeated call finds the mark, costs nothing and gets the same kind of answer.
Json Unlock(Casino& casino, const Call& call) {
  const std::string name = call.Field("game"), tag = call.Field("tag");
  bool isPreview = tag == "unlock_exp_game";
  if (casino.data["games"][name].IsNone() || (!isPreview && tag != "unlock_game"))
    throw Refusal(404, "there is nothing to unlock");
  // The price is taken from the server's own info, never from the call.
  const auto gems = FromJson<int64_t>(InfoOf(casino, name)[isPreview ? "experience_gem" : "unlock_gem"]);
  const char* mark = isPreview ? "paid_for_unlock_exp" : "paid_for_unlock";
  Json paid = casino.Kept("paid_games");
  if (paid[name].IsNone()) paid.Set(name, Json::Object());
  if (paid[name][mark].IsNone()) Pay(casino, Json::Object({{"gem", gems}}));  // else he hasn't had the answer
  // The mark comes after the payment: if Pay throws, the game stays unpaid.
  paid[name].Set(mark, true);
  // InfoOf is called again because the answer has to show the mark that was just set.
  const Json answer =
      Events({Event("update_game_infos", Json::Object({{"games", Json::Array({InfoOf(casino, name)})}}))});
  TellBalance(casino, answer["events"]);
  return answer;
}

using Nodes = std::vector<std::pair<int64_t, Json>>;  // with their order

// Those with no game before the next sign.
void DropIdleSigns(Nodes& nodes) {
  // Going from the back, hasGames tells whether a game stands between here and the next sign, and
  // an erased node doesn't shift those still to be visited. With sign_a, sign_b and a game, sign_b
  // stays and sign_a goes.
  bool hasGames = false;
  for (size_t i = nodes.size(); i-- > 0;) {
    const Json& node = nodes[i].second;
    const bool isSign = node["name"].Text().starts_with("sign_");
    if (isSign && !hasGames) nodes.erase(nodes.begin() + static_cast<int64_t>(i));
    // After an erase, node no longer refers to the sign. That does no harm as long as !isSign is
    // tested first, which keeps node from being read then.
    hasGames = !isSign && (hasGames || node["type"].Text().starts_with("game_entrance"));
  }
}

// A grid shows four tiles: those that come after them have others beside it.
Json SpreadOverGrids(const Nodes& nodes) {
  struct Grid {
    Json node;
    int tiles = 0;
  };
  std::map<std::string, Grid> grids;
  Json list = Json::Array();
  for (const auto& [order, node] : nodes) {
    // A grid is known from here on, so it must come before its tiles in the order; a tile that
    // comes earlier isn't counted.
    if (node["type"] == Json("grid_container")) grids[node["name"].Text()].node = node;
    const auto grid = grids.find(node["parent"].Text());
    // The count goes up for each tile of a known grid, and the first four keep their parent. The
    // fifth has tile 4 and goes to "grid_choose_2+1", as do the next three; the ninth opens
    // "grid_choose_2+2".
    if (grid != grids.end() && grid->second.tiles++ >= tilesInGrid) {
      const int tile = grid->second.tiles - 1;
      const std::string next = fmt::format("{}+{}", grid->first, tile / tilesInGrid);
      if (tile % tilesInGrid == 0) {
        // The first tile of each further four brings the copy of the grid along, so that the
        // parent stands in the list before its child.
        list.Append(grid->second.node.Copy());
        list[list.Size() - 1].Set("name", next);
      }
      // The nodes are copies made by MakeLobby, so the content keeps the parent that LevelOfPlace
      // compares with.
      node.Set("parent", next);
    }
    list.Append(node);
  }
  return list;
}

}  // namespace

Json MakeLobby(Casino& casino) {
  Nodes nodes;
  auto add = [&](const Json& node, const Json& order) { nodes.emplace_back(FromJson<int64_t>(order), node); };
  for (Json node : casino.data["lobby"]) {
    Json own = node.Copy();
    // These two are for the server: one sorts the nodes, the other is read by LevelOfPlace
    // straight from the content.
    for (const char* member : {"order", "levels"}) own.RemoveMember(member);
    add(own, node["order"]);
  }
  Json games = Json::Array();
  for (auto [name, game] : casino.data["games"].Members()) {
    games.Append(InfoOf(casino, name));
    // A game without a node has no tile in the lobby, but its info is sent all the same.
    if (game["node"].IsNone()) continue;
    Json node = game["node"].Copy();
    node.Set("name", name);
    add(node, game["order"]);
  }
  // At equal order the lobby's own nodes stay before the games, as they were added first.
  std::ranges::stable_sort(nodes, {}, &Nodes::value_type::first);
  DropIdleSigns(nodes);
  return Json::Object({{"nodes", SpreadOverGrids(nodes)}, {"games", games}});
}

Json MakeLobbyContent(Casino& casino) {
  Json keys = Json::Array();
  for (auto [name, game] : casino.data["games"].Members()) {
    AppendAll(keys, game["lobby_content"]);
  }
  return keys;
}

Json MakeResources(Casino& casino) {
  if (casino.IsStrict()) return Json::Object();
  Json resources = casino.data["resources"].Copy();
  for (auto [name, game] : casino.data["games"].Members()) {
    // A game's scene takes the place of a resource with the same name.
    resources.Set(name, "games/" + std::string(name) + "/main");
  }
  return resources;
}

Zone FindZone(Casino& casino, const std::string& id) {
  // An empty id never fits, so that a place without a zone isn't taken for the one that is sought.
  auto isIt = [&](const Json& place) { return !id.empty() && place["game_zone_id"].Text() == id; };
  for (auto [name, game] : casino.data["games"].Members()) {
    Zone zone{.game = std::string(name)};
    for (Json level : game["info"]["game_levels"]) {
      bool isHere = isIt(level);
      // A room has a zone id of its own, but takes the bets and the lock from the level that its
      // "level_id" names.
      for (Json room : game["rooms"]) isHere = isHere || (isIt(room) && room["level_id"] == level["id"]);
      if (!isHere) continue;
      zone.currency = game["info"]["bet_type"].Text();
      zone.bets = FromJson<std::vector<int64_t>>(level["bets"]);
      zone.level = FromJson<int64_t>(level["locked_until"]);
    }
    if (const Json hall = game["vip"]; isIt(hall)) {
      zone.currency = hall["bet_type"].Text();
      // A "min_bet" of 1000 gives the bets 1000, 2000, 5000 and 10000.
      for (int64_t times : {1, 2, 5, 10}) zone.bets.push_back(times * hall["min_bet"].Integer());
      zone.vipLevel = FromJson<int64_t>(hall["vip_locked_until"]);
      zone.isInVipHall = true;
    }
    // Bets are the sign that the zone was found in this game.
    if (zone.bets.empty()) continue;
    zone.id = FromJson<int64_t>(id);
    return zone;
  }
  throw Refusal(404, "no game has the zone " + id);
}

// Say the stages end at 100, 200 and 300. Before 100 nobody gets in; at 150 those who paid for the
// preview or subscribe; at 250 everybody with the zone's level; from 300 on it takes the payment
// or the game's level. The VIP hall goes by the VIP level alone, whatever the stage.
bool IsOpen(Casino& casino, const Zone& zone) {
  const Json player = casino.Kept("player"), info = InfoOf(casino, zone.game);
  const auto level = FromJson<int64_t>(player["level"]["level"]);
  auto isBefore = [&](const char* end) { return casino.Now() < FromJson<int64_t>(info[end]); };
  auto has = [&](const char* paid) { return FromJson<bool>(info[paid]); };
  if (zone.isInVipHall) return FromJson<int64_t>(player["vip"]["vip_level"]) >= zone.vipLevel;
  if (level < zone.level || isBefore("coming_until")) return false;
  if (isBefore("experience_until")) {
    const auto subscribed = FromJson<int64_t>(casino.Kept("purchases")["subscription"]["expire_at"]);
    return has("paid_for_unlock_exp") || casino.Now() < subscribed;
  }
  return isBefore("public_until") || has("paid_for_unlock") ||
         level >= FromJson<int64_t>(info["level_locked_until"]);
}

void AddLobby(Features& features) {
  features.On(Moment::left, TellOfLockedGame);
  features.Add("GET games/vip_hall", GetVipHall);
  features.Add("POST games/unlock", Unlock);
}

}  // namespace tidewheel::server
