/*
 * Plays the whole game against a test server, from signing in to the window or game behind a tile.
 * Show signs in, sends a lobby with one container and loads the scene; the tests then drag, tap
 * and wait for what must appear. Where a request has to fail, its answer is laid ready before the
 * tap that sends it, and the way on is through Retry.
 */
#include <algorithm>

#include "engine/lists/paged_area.h"
#include "server/server.h"
#include "shell/lobby/entering/game_entrance_click_handler.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "shell/lobby/nodes/lobby_node_manager.h"
#include "tests/whole_game.h"

// All that the server puts into the lobby can be reached, and reads as it was sent.
namespace tidewheel::shell {
namespace {

class LobbyReachTest : public WholeGameTest {
 protected:
  // One container with these children, each {name, type}.
  void Show(const char* container, const char* type,
            std::vector<std::pair<const char*, const char*>> children) {
    SignIn();
    std::string nodes = fmt::format(R"({{"name":"loop_scroll_container","type":"default","parent":"root"}},
        {{"name":"{}","type":"{}","parent":"loop_scroll_container"}})",
                                    container, type),
                games;
    // Each child also gets a game of its name with one level, whatever its type, so that a tile
    // isn't left out for want of a game.
    for (auto [name, kind] : children) {
      nodes += fmt::format(R"(,{{"name":"{}","type":"{}","parent":"{}"}})", name, kind, container);
      games += fmt::format(R"({}{{"name":"{}","game_levels":[{{"id":"1","bets":[1]}}]}})",
                           games.empty() ? "" : ",", name);
    }
    // The lobby is sent before the scene is loaded, so the scene finds these nodes when it is
    // built.
    Await(Play(fmt::format(
        R"({{"type":"render_scene_lobby","nodes":[{}],"games":[{}]}},{{"type":"load_scene","scene":"Lobby"}})",
        nodes, games)));
    Pass(2);
  }
};

TEST_F(LobbyReachTest, AnOfferIsAWholePageOfTheBanner) {
  Show("page_container", "default",
       {{"first", "entrance_loader"}, {"second", "entrance_loader"}, {"banner_welcome", "default"}});
  auto& pages = *Find("Pages")->Get<PagedArea>();
  // Offers and banner alike fill the full width of a page, so three children make three times the
  // view.
  EXPECT_EQ(pages.ContentSize(), 3 * pages.ViewSize());
}

TEST_F(LobbyReachTest, AFifthGameOfAGridIsScrolledTo) {
  const char* small = "game_entrance_small";
  Show("grid", "grid_container",
       {{"lantern_night", small},
        {"derby", small},
        {"clover_hill", small},
        {"moon_rabbit", small},
        {"lucky_harbor", small}});
  // Four games come before lucky_harbor, so the grid has to be dragged along before the tap can
  // reach it.
  Do(R"({"do":"drag","on":{"path":"clover_hill"},"to":[150,20]})");
  Pass(2);
  Tap("lucky_harbor");
  EXPECT_TRUE(Comes(R"({"component":"shell.GameLevelSelectionWindow"})"));
}

TEST_F(LobbyReachTest, AHouseNeedsNoNamesForWhatTheGameHas) {
  // Written before signing in, so that it holds for the lobby as well as for the game entered
  // below.
  WriteContent("server/strict.json", "true");
  SignIn();
  EXPECT_TRUE(Find("TreasureOffer"));
  Enter("lucky_harbor");
  EXPECT_TRUE(Find("Spin"));
}

TEST_F(LobbyReachTest, AGameIsThereAsSoonAsItsTileCanBeHad) {
  Start();
  // The first six requests for this file fail. The game must be missing at first and join the
  // nodes later, without a new start.
  Server().Add({.on = "games/dragon_boat/game.json", .times = 6, .answer = 503});
  ASSERT_TRUE(Comes("TopBar"));
  bool isThere = false;
  const Subscription games =
      Get<LobbyNodeManager>().ObserveGames().Subscribe([&](const LobbyNodeManager::NodeList& now) {
        isThere = std::ranges::count(now, "dragon_boat", &GalleryNode::name) > 0;
      });
  EXPECT_FALSE(isThere);
  EXPECT_TRUE(Until([&] { return isThere; }, 20));
}

// The server may take it away while the window is on its way.
TEST_F(LobbyReachTest, LevelsAreShownAlsoWhenTheTileHasGoneMeanwhile) {
  Show("page_container", "default", {{"lucky_harbor", "game_entrance"}});
  Object& tile = *Find("lucky_harbor");
  // The click is given straight to the handler and its tile destroyed right after it, while the
  // window is still to come. Opening it must therefore not depend on the tile.
  tile.Get<GameEntranceClickHandler>()->OnClick("lucky_harbor");
  tile.DestroyNow();
  EXPECT_TRUE(Comes("LevelButton", 5));
}

TEST_F(LobbyReachTest, RoomsAreListedInTheWindowThatTheServerNames) {
  WriteContent("vote_row.template.json",
               R"({"name":"VoteRow","size":[500,100],"Image":{},"Button":{},"Text":{},
      "shell.VoteGameRoomListItemView":{"btnEnter":".","txtRoomName":".","txtMinBet":"More","lock":"More","lockedUntil":"More","userProfileEntrances":["Seat"]},
      "children":[{"name":"More","Text":{}},{"name":"Seat"}]})");
  // The name of the window ends in that of the game. It takes over the usual room list and changes
  // only the cells, to the row written above.
  WriteContent(
      "RoomListWindow_coral_party.template.json",
      R"({"template":"lobby/room_list","change":{"Panel/Content/Rooms":{"shell.RoomList":{"cells":["@vote_row"]}}}})");
  Show("page_container", "default", {{"coral_party", "game_entrance"}});
  // Answers are used in the order in which they are added: the tap meets the 404, and Retry gets
  // the list.
  Server().Add({.on = "rooms", .answer = 404});
  Server().Add(
      {.on = "rooms",
       .answer = 200,
       .body = Json::Parse(R"([{"id":"1","level_id":"1","name":"quit","roommates":[{"id":7,"seat":0}]}])")});
  Tap("coral_party");
  ASSERT_TRUE(Comes("Failed"));
  Pass(1);
  Tap("Retry");
  ASSERT_TRUE(Comes(R"({"text":"quit"})"));
  EXPECT_FALSE(Find("Seat"));
}

TEST_F(LobbyReachTest, AVipHallThatHasNotComeIsAskedForAgain) {
  SignIn();
  // Only the first request is turned down, so the one sent by Retry brings the hall.
  Answer("vip_hall", "", 429);
  Tap("VipHall");
  ASSERT_TRUE(Comes("Failed"));
  Pass(1);
  Tap("Retry");
  EXPECT_TRUE(Comes(R"({"component":"shell.VipLobbyGameEntrance"})"));
  EXPECT_FALSE(Find("Failed"));
}

TEST_F(LobbyReachTest, ANameThatHoldsThatOfAPortraitGameIsOne) {
  WriteContent("games/tall/game.json", R"({"vertical":true})");
  Start();
  // "vip_taller" contains "tall" and so counts as vertical, while "tal" is only a part of it and
  // doesn't.
  for (auto [name, is] :
       {std::pair("tall", true), {"vip_taller", true}, {"tal", false}, {"lucky_harbor", false}}) {
    EXPECT_EQ(Get<GameInfoDataSource>().IsVerticalGame(name), is) << name;
  }
}

}  // namespace
}  // namespace tidewheel::shell
