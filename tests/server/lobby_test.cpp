/*
 * Builds a small house of game and deal files, starts a server on it, and checks which nodes the
 * lobby shows and whom a game lets in. Games are added first and the server is opened after them,
 * so that it starts with the finished content. Entering goes through the same requests that a
 * client makes, so the rules are checked where they are enforced and not only in what the lobby
 * displays.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "server/lobby/lobby.h"
#include "server/server.h"
#include "tests/server/house.h"

namespace tidewheel::server {
namespace {

// A house with one shelf, whose second and third place ask for a level.
class LobbyOfTheHouseTest : public testing::Test {
 protected:
  LobbyOfTheHouseTest() {
    // The house's own games go, so that only those a test adds stand on the shelf.
    for (const std::string& game : house.List())
      if (game.starts_with("games/")) house.Remove(game);
    house.Write("lobby.json", R"([{"order":0,"name":"shelf","type":"default","parent":"root"},
        {"order":100,"name":"sign_a","type":"default","parent":"shelf"},
        {"order":110,"name":"grid_a","type":"grid_container","parent":"shelf","levels":[0,3,5]},
        {"order":200,"name":"sign_b","type":"default","parent":"shelf"},
        {"order":210,"name":"grid_b","type":"grid_container","parent":"shelf"}])");
  }
  void Add(const std::string& name, int order, const std::string& more = "", const std::string& vip = "") {
    // Doubled braces are plain ones to fmt. The order serves as id and zone as well, and below 200
    // it puts the game in grid_a. `more` has to begin with a comma and `vip` to end with one, as
    // they are set in between other members.
    house.Write("games/" + name + ".json",
                fmt::format(R"({{"order":{0},"node":{{"type":"game_entrance_small","parent":"grid_{1}"}},{3}
        "info":{{"id":"{0}"{2},"game_levels":[{{"id":"1","game_zone_id":"{0}","bets":[5]}}]}}}})",
                            order, order < 200 ? 'a' : 'b', more, vip));
    // A game without a machine needs deals. This one wins nothing and ends its bet at once.
    house.Write("deals/" + name + ".json", R"({"results":[{"win":0,"events":[{"type":"bet_finish"}]}]})");
  }
  void Open() {
    server.emplace(Options{.data = data.path, .content = house.path, .seed = 1});
    player = server->Admit("phone");
  }
  // Those of the lobby, or of one of its containers.
  std::string Nodes(const std::string& parent = "") {
    std::string names;
    server->Act(player, [&](Casino& casino) {
      for (const Json& node : MakeLobby(casino)["nodes"]) {
        if (parent.empty() || node["parent"].Text() == parent) names += node["name"].Text() + " ";
      }
    });
    return names;
  }
  // How the server answers who wants to go in: 0 when it lets him.
  int Enter(int zone) {
    try {
      server->Ask(player, "POST game_sessions/enter", Json::Object({{"game_zone_id", zone}}));
      return 0;
    } catch (const Refusal& refusal) {
      return refusal.status;
    }
  }

  House house;
  TemporaryFolder data;
  Loop loop;
  std::optional<Server> server;
  PlayerId player = nobody;
};

TEST_F(LobbyOfTheHouseTest, ASignStandsOnlyWhereGamesFollow) {
  Add("frogs", 111);
  Open();
  // No game follows sign_b, so it is left out, while its empty grid stays.
  EXPECT_EQ(Nodes(), "shelf sign_a grid_a frogs grid_b ");
}

TEST_F(LobbyOfTheHouseTest, WhatAGridHasNoRoomForStandsBesideIt) {
  for (int i = 1; i <= 9; ++i) Add(std::to_string(i), 110 + i);
  Open();
  // A grid holds four: nine games need 4 + 4 + 1, so two more grids follow, named after the first.
  EXPECT_EQ(Nodes("shelf"), "sign_a grid_a grid_a+1 grid_a+2 grid_b ");
  EXPECT_EQ(Nodes("grid_a") + "| " + Nodes("grid_a+1") + "| " + Nodes("grid_a+2"), "1 2 3 4 | 5 6 7 8 | 9 ");
}

// Whatever a client may think of it.
TEST_F(LobbyOfTheHouseTest, NobodyEntersWhatIsClosedToHim) {
  Add("open", 111);
  Add("second", 112);
  Add("third", 113, R"(,"public_in":9999)");
  Add("coming", 211, R"(,"coming_in":9999)");
  Add("preview", 212, R"(,"experience_in":9999,"experience_gem":10)");
  Add("hall", 213, "",
      R"("vip":{"id":"v","bet_type":"coin","game_zone_id":"9","min_bet":5,"vip_locked_until":1},)");
  Open();
  // 111 is in the first place, which asks for level 0. 112 is in the second and needs level 3. 113
  // would need 5 but is open to all for a time. 213 can be entered by its own zone, while its VIP
  // zone 9 stays shut.
  for (auto [zone, answer] :
       {std::pair(111, 0), {112, 403}, {113, 0}, {211, 403}, {212, 403}, {213, 0}, {9, 403}})
    EXPECT_EQ(Enter(zone), answer) << zone;

  for (int twice = 0; twice < 2; ++twice) {  // the first answers may have been lost: he pays once
    server->Ask(player, "POST games/unlock", Json::Object({{"tag", "unlock_game"}, {"game", "second"}}));
    server->Ask(player, "POST games/unlock", Json::Object({{"tag", "unlock_exp_game"}, {"game", "preview"}}));
  }
  const Json kept = server->Script(Json::Parse(R"({"kept":"player"})"))["kept"];
  // 100 gems less 15 and 10 leave 75. Had the repeated requests been paid for, it would be 50.
  EXPECT_EQ(kept["balance"]["gem"], Json(100 - 3 * 5 - 10));
  // A refusal has a status above 0, so the sum is 0 only when both let him in.
  EXPECT_EQ(Enter(112) + Enter(212), 0);
}

// He has left it in the middle of his free spins, in the time when all could play.
TEST_F(LobbyOfTheHouseTest, WhoHasPlayWaitingIsLetInWhateverTheGameAsksForByNow) {
  Add("timed", 112, R"(,"public_in":9999)");
  Open();
  EXPECT_EQ(Enter(112), 0);
  // With the opening moved back to 0, the time in which all could play is long over.
  server->Script(Json::Parse(R"({"kept":"house","set":{"opened":0}})"));
  struct {
    const char* last;
    // A last result without "bet_finish" means that play is still waiting.
    bool isOpen;
  } cases[] = {{R"({"events":[]})", true}, {R"({"events":[{"type":"bet_finish"}]})", false}};
  for (auto& c : cases) {
    const Json set = Json::Object({{"last", Json::Parse(c.last)}});
    server->Script(Json::Object({{"kept", "sessions/s112"}, {"set", set}}));
    const Json told =
        server->Ask(player, "PUT game_sessions/s112/perform", Json::Object({{"perform", "leave"}}));
    // What he is told on leaving has to agree with what happens when he enters again.
    EXPECT_EQ(told["events"].Write().find("\"paid_for_unlock\":true") != std::string::npos, c.isOpen);
    EXPECT_EQ(Enter(112), c.isOpen ? 0 : 403);
  }
}

TEST_F(LobbyOfTheHouseTest, TheVipHallHasWhatIsOpenFirst) {
  // The order falls as the number rises, so higher numbers come first. Odd games are locked until
  // 1, even ones have 0 and are open.
  for (int i = 1; i <= 10; ++i) {
    Add(fmt::format("g{}", i), 110 + i, "",
        fmt::format(R"("vip":{{"id":"{}","order":{},"vip_locked_until":{}}},)", i, 20 - i, i % 2));
  }
  Open();
  std::string names;
  for (const Json& game : server->Ask(player, "GET games/vip_hall")["events"][size_t{0}]["games"])
    names += game["name"].Text() + " ";
  // The open ones come first, each group by its order. The hall ends after eight, so g3 and g1 are
  // left out.
  EXPECT_EQ(names, "g10 g8 g6 g4 g2 g9 g7 g5 ");
}

}  // namespace
}  // namespace tidewheel::server
