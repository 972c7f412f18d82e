/*
 * Feeds server events as JSON through an event runner into the data sources behind the lobby and
 * checks what they then hold: the order of the nodes, the infos of the games, the moment a game
 * opens and the climbing jackpots. The fixture wires runner, HTTP client, data sources and handler
 * around one event map, so what Run is given reaches the same objects that the tests read. Tests
 * that depend on time set the server's clock or advance the loop themselves.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "core/time/server_time.h"
#include "net/calls/system_status.h"
#include "shell/lobby/games/group_jackpot_data_source.h"
#include "shell/lobby/nodes/lobby_node_data_source.h"
#include "shell/lobby/nodes/render_scene_lobby_event_handler.h"
#include "tests/core/services.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/net/fake_web.h"

namespace tidewheel::shell {
namespace {

// The catalogue and the tree of nodes, as the server fills them.
class LobbyDataTest : public testing::Test {
 protected:
  LobbyDataTest() { client->SetUrlBase("http://x"); }

  // Starts the events and lets go of their task. A batch that is held up, as by a window, thus
  // goes on later while the test carries on.
  void Run(const std::string& events) { runner->RunAsync(Json::Parse(events)).Forget(); }
  // Each name is followed by a space, the last one too, so the expected strings end in one.
  std::string Nodes() {
    std::string names;
    for (const GalleryNode& node : nodes->Nodes().Current()) names += node.name + ' ';
    return names;
  }

  // Members are built from top to bottom and destroyed from bottom to top. The later ones take
  // references to earlier ones, as the handler does to events, games and nodes, so the order has
  // to stay.
  core::Services services;
  SimulatedNetwork network;
  TemporaryFolder folder;
  Types types;
  Owned<Catalog> catalog = MakeOwned<Catalog>(types, Folder(folder.path));
  Owned<net::FakeWeb> web = MakeOwned<net::FakeWeb>();
  Owned<net::SystemStatus> status = MakeOwned<net::SystemStatus>(network);
  Owned<net::EventHandleMethodMap> events = MakeOwned<net::EventHandleMethodMap>();
  Owned<net::EventQueueRunner> runner = MakeOwned<net::EventQueueRunner>(*events);
  Owned<net::EventQueueHttpClient> client =
      MakeOwned<net::EventQueueHttpClient>(*runner, *status, *web, nullptr);
  Owned<GameAssetProvider> assets = MakeOwned<GameAssetProvider>(*catalog);
  Owned<GameInfoDataSource> games = MakeOwned<GameInfoDataSource>(*client, *events, *assets);
  Owned<LobbyNodeDataSource> nodes = MakeOwned<LobbyNodeDataSource>(*events);
  Owned<RenderSceneLobbyEventHandler> handler =
      MakeOwned<RenderSceneLobbyEventHandler>(*events, *games, *nodes);
};

TEST_F(LobbyDataTest, TheTreeFollowsTheServer) {
  // Strip holds page and frogs, page holds grid, and grid holds bells.
  const std::string lobby = R"([{"type":"render_scene_lobby","nodes":[
    {"name":"strip","parent":"root"}, {"name":"page","parent":"strip"}, {"name":"grid","parent":"page"},
    {"name":"bells","parent":"grid"}, {"name":"frogs","parent":"strip"}]}])";
  // An index counts in the flat list: 1 puts sale right after strip, 99 lies past the end and
  // appends, -1 puts it first. Adding frogs again moves it below page and makes no second one.
  // Removing bells empties grid and then page, so both go too, while strip stays for the sake of
  // frogs. Where a and b name each other as parent, a alone is kept.
  struct {
    const char *event, *nodes;
  } cases[] = {
      {R"({"type":"add_lobby_node","node":{"name":"sale","parent":"strip"}})",
       "strip page grid bells frogs sale "},
      {R"({"type":"add_lobby_node","node":{"name":"frogs","parent":"page"}})",
       "strip page grid bells frogs "},
      {R"({"type":"insert_lobby_node","index":1,"node":{"name":"sale"}})",
       "strip sale page grid bells frogs "},
      {R"({"type":"insert_lobby_node","index":99,"node":{"name":"sale"}})",
       "strip page grid bells frogs sale "},
      {R"({"type":"insert_lobby_node","index":-1,"node":{"name":"sale"}})",
       "sale strip page grid bells frogs "},
      {R"({"type":"remove_lobby_node","name":"frogs"})", "strip page grid bells "},
      {R"({"type":"remove_lobby_node","name":"bells"})", "strip frogs "},  // with all that it leaves empty
      {R"({"type":"remove_lobby_node","name":"none"})", "strip page grid bells frogs "},
      // Nothing may lie in itself: its view would have no end.
      {R"({"type":"add_lobby_node","node":{"name":"root","parent":"bells"}})",
       "strip page grid bells frogs "},
      {R"({"type":"render_scene_lobby","nodes":[{"name":"a","parent":"b"},{"name":"b","parent":"a"}]})",
       "a "},
      {R"({"type":"render_scene_lobby","nodes":[{"name":"a"},{"name":"a"}]})", "a a "},
  };
  // The whole lobby is sent again first, so no case sees what the one before it changed.
  for (auto& c : cases) {
    Run(lobby);
    Run("[" + std::string(c.event) + "]");
    EXPECT_EQ(Nodes(), c.nodes) << c.event;
  }
}

TEST_F(LobbyDataTest, WhoeverKeepsAGameSeesItsChanges) {
  // The null after bells is passed over, and the bet type "gems" is read as Gem.
  Run(R"([{"type":"render_scene_lobby","games":[{"id":"7","name":"bells","bet_type":"gems","unlock_gem":"50"}, null]}])");
  auto bells = games->GetLobbyGameInfo("bells");
  ASSERT_TRUE(bells);
  EXPECT_EQ(bells->BetType(), CurrencyType::Gem);
  int changes = 0;
  auto counting = bells->Changed.Subscribe([&] { ++changes; });

  // An update touches only what it names: the id stays "7" though it isn't sent. Three new times
  // in one event count as one change, and a game that the lobby doesn't have, such as "new", isn't
  // added.
  Run(R"([{"type":"update_game_infos","games":[
    {"name":"bells","coming_until":10,"experience_until":20,"public_until":30}, {"name":"new"}, null]}])");
  EXPECT_EQ(changes, 1);
  EXPECT_THAT((std::vector{bells->coming_until, bells->experience_until, bells->public_until}),
              testing::ElementsAre(10, 20, 30));
  EXPECT_EQ(bells->id, "7");
  EXPECT_FALSE(games->GetLobbyGameInfo("new"));

  // A whole new lobby, with bells now in second place, still fills the object that was handed out
  // before, so a pointer kept from earlier stays current.
  Run(R"([{"type":"render_scene_lobby","games":[{"name":"frogs"},{"name":"bells","unlock_gem":9}]}])");
  EXPECT_EQ(bells->unlock_gem, 9);
  EXPECT_EQ(games->GetLobbyGameInfo("bells"), bells);
}

TEST_F(LobbyDataTest, WhatHasWaitedBehindAWindowIsOutOfDate) {
  const Completion<> closed;
  // The task of this event ends when closed is set, so what follows it in the same batch waits
  // until then.
  events->Register("window", {[closed] { return closed.GetTask(); }});
  auto lobby = [](int gems, const char* node) {
    return fmt::format(
        R"({{"type":"render_scene_lobby","nodes":[{{"name":"{}"}}],"games":[{{"name":"bells","unlock_gem":{}}}]}})",
        node, gems);
  };
  Run("[" + lobby(1, "first") + "]");
  // The lobby with 2 gems and the update to 3 wait behind the window, while the lobby with 4, sent
  // as a batch of its own, overtakes them. When the window closes they come last and yet must
  // change nothing, so 4 stays.
  Run(R"([{"type":"window"},)" + lobby(2, "old") +
      R"(,{"type":"update_game_infos","games":[{"name":"bells","unlock_gem":3}]}])");
  Run("[" + lobby(4, "new") + "]");
  closed.Set();
  EXPECT_EQ(Nodes(), "new ");
  EXPECT_EQ(games->GetLobbyGameInfo("bells")->unlock_gem, 4);
}

TEST_F(LobbyDataTest, TheVipHallTakesNothingFromTheLobby) {
  Run(R"([{"type":"render_scene_lobby","games":[{"id":"7","name":"bells","bet_type":"coin"}]}])");
  // The hall has bells too, but with chips. Each place keeps its own info, and GetGameInfo prefers
  // that of the lobby, while crowns, which only the hall has, is found there.
  web->answers = {{.status = 200, .body = R"({"events":[{"type":"render_vip_hall","games":[
      {"id":"7","name":"bells","bet_type":"chip","min_bet":5}, {"id":"8","name":"crowns"}]}]})"}};
  auto hall = games->RequestVipLobbyDataAsync();
  ASSERT_TRUE(services.loop.RunUntil([&] { return !hall.IsRunning(); }, 10));
  EXPECT_EQ(web->sent.back().request.url, "http://x/api/v0//games/vip_hall");
  EXPECT_EQ(hall.Value()->games.size(), 2u);
  EXPECT_EQ(games->GetLobbyGameInfo("bells")->BetType(), CurrencyType::Coin);
  EXPECT_EQ(games->GetVipGameInfo("bells")->min_bet, 5);
  EXPECT_EQ(games->GetGameInfo("bells")->BetType(), CurrencyType::Coin);
  EXPECT_TRUE(games->GetGameInfo("crowns"));

  // A failed request gives no value but leaves the hall that came before in place.
  web->answers = {{.status = 500}};
  hall = games->RequestVipLobbyDataAsync();
  ASSERT_TRUE(services.loop.RunUntil([&] { return !hall.IsRunning(); }, 10));
  EXPECT_FALSE(hall.Value());
  EXPECT_TRUE(games->GetVipGameInfo("bells"));
}

TEST_F(LobbyDataTest, TellsWhenAGameOpens) {
  // Bells opens at 103, so at 100 the subscriber hears at once that it is still coming, and after
  // the advance by 10 that it is open. Frogs has no such time and counts as open from the start.
  core::Utils::ServerTime().Set(100);
  Run(R"([{"type":"render_scene_lobby","games":[{"name":"bells","coming_until":103},{"name":"frogs"}]}])");
  std::string told;
  auto note = [&](bool isComing) { told += isComing ? 'c' : 'o'; };
  auto bells = games->ObserveComingSoon("bells").Subscribe(note);
  EXPECT_EQ(told, "c");
  services.loop.Advance(10);
  EXPECT_EQ(told, "co");
  auto frogs = games->ObserveComingSoon("frogs").Subscribe(note);
  EXPECT_EQ(told, "coo");
}

// Prizes climb from one value to the other in their time, and begin anew; games of a group share one.
TEST_F(LobbyDataTest, PrizesClimb) {
  folder.Write("games/bells/game.json", R"({"jackpot":{"from":1000000,"to":2000000,"deltaTime":100}})");
  folder.Write("games/frogs/game.json", R"({"jackpot":{"from":5,"to":6,"deltaTime":9}})");
  folder.Write("lobby/groups.json",
               R"([{"name":"pond","gameNames":["frogs","fish"],"jackpot":{"from":7,"to":7}}])");
  auto jackpots = MakeOwned<GroupJackpotDataSource>(*catalog, *assets);
  // Frogs has a jackpot of its own too, but the group that lists it goes first. Bells is in no
  // group and goes by its own name; fans has neither.
  EXPECT_EQ(jackpots->TryGetJackpotName("frogs"), "pond");
  EXPECT_EQ(jackpots->TryGetJackpotName("bells"), "bells");
  EXPECT_EQ(jackpots->TryGetJackpotName("fans"), std::nullopt);

  int64_t value = 0, other = 0;
  auto watching = jackpots->JackpotValueObservable("bells").Subscribe([&](int64_t now) { value = now; });
  services.loop.Advance(0.03);  // another counter comes into view
  auto alsoWatching = jackpots->JackpotValueObservable("bells").Subscribe([&](int64_t now) { other = now; });
  // Twelve steps of 10 make 120, more than one climb of 100, so the new beginning is passed on the
  // way.
  for (int i = 0; i < 12; ++i) {
    int64_t before = value;
    services.loop.Advance(10);
    // A climb of 1,000,000 in 100 makes 100,000 for each step of 10. Across the new beginning, say
    // from 1,950,000 to 1,050,000, the difference is -900,000; adding 1,000,000 and taking the
    // remainder gives 100,000 again.
    EXPECT_NEAR(static_cast<double>((value - before + 1'000'000) % 1'000'000), 100'000, 1000);
    EXPECT_TRUE(value >= 1'000'000 && value <= 2'000'000) << value;
    EXPECT_EQ(value, other);
  }
}

}  // namespace
}  // namespace tidewheel::shell
