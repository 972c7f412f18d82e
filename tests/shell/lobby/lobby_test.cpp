/*
 * Follows the player from a tile in the lobby into the game. A tap leads to the levels or rooms, a
 * choice there sends "enter" to the server, and the scene that comes up finds the game, the level
 * and the server's data in its container. Other tests put a download before that way, with a scene
 * loader of their own that must be installed before Open, or let the content of a promotion arrive
 * late.
 */
#include "engine/base/log.h"
#include "engine/controls/button.h"
#include "shell/lobby/entering/initialize_game_data.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "tests/shell/lobby/game.h"

namespace tidewheel::shell {
namespace {

// Members for Open, without braces. The lowest of the bets, 1000, is also the least a player needs
// to get in, and the lowest and highest give the text "Bet 1K to 50K".
constexpr const char* oneGame = R"(
  "nodes":[{"name":"loop_scroll_container","type":"default","parent":"root"},
           {"name":"lucky_harbor","type":"game_entrance","parent":"loop_scroll_container"}],
  "games":[{"id":"1","name":"lucky_harbor","bet_type":"coin","game_levels":[
           {"id":"l1","game_zone_id":"121","title":"Harbor","bets":[1000,5000,50000]}]}])";

// As the game's scene has it.
struct GameManager : Scoped {
  GameManager(const GameInfo& game, const GameLevelInfo& level, const InitializeGameData& data)
      : game(game), level(level), data(data) {}
  // These only refer to what the container hands over, which has to outlive the manager.
  const GameInfo& game;
  const GameLevelInfo& level;
  const InitializeGameData& data;
};

TEST_F(LobbyTest, ThePlayerFindsAGameAndEntersIt) {
  // One coin less than the lowest bet.
  Open(oneGame, R"({"type":"sync_balance_values","coin":999},)");
  TapText("Lucky Harbor");
  ASSERT_TRUE(Comes([&] { return Shows("Bet 1K to 50K"); }));
  TapText("Harbor");
  EXPECT_TRUE(Shows("Out of coins"));
  // The game refuses by itself, without asking the server.
  EXPECT_TRUE(server->Received("enter").empty());
  TapText("OK");
  ASSERT_TRUE(Comes("StoreWindow"));
  // The levels are still open beneath, so "Harbor" can be tapped again without going through the
  // tile.
  world.FindByName("StoreWindow")->DestroyNow();

  Run(R"({"type":"sync_balance_values","coin":1000})");
  TapText("Harbor");
  TapText("Harbor");  // once is enough
  ASSERT_TRUE(Comes("Game"));
  auto entered = server->Received("enter");
  ASSERT_EQ(entered.size(), 1u);
  EXPECT_EQ(entered[0].fields.Write(), R"({"game_zone_id":"121","user_uuid":"u7"})");

  Container& scene = world.ActiveScene().GetContainer();
  // Bound only now, in the scene's own container: that it can be built shows that all three of its
  // arguments are to be had there.
  scene.Bind<GameManager>();
  const auto& manager = scene.Get<GameManager>();
  EXPECT_EQ(manager.game.name, "lucky_harbor");
  EXPECT_EQ(manager.level.Id + manager.level.Name, "l1Harbor");
  EXPECT_GT(manager.data.LastRunSpinResult()["id"].Integer(), 0);
  EXPECT_EQ(manager.data.Batch.Size(), 20u);

  loop.Advance(1);  // the transition
  Tap("PayTable");
  loop.Advance(1);
  // The 7 is the profile's id from Open, while entering went by its uuid, "u7".
  EXPECT_TRUE(Shows(server->Url() + "/en/tutorials/lucky_harbor?user_id=7"));
}

TEST_F(LobbyTest, ARoomIsEnteredByItsOwnZone) {
  Open(R"("nodes":[{"name":"coral_party","type":"game_entrance","parent":"root"}],
          "games":[{"name":"coral_party","game_levels":[
            {"id":"1","game_zone_id":"21","bets":[1000]}, {"id":"2","bets":[10000],"locked_until":5}]}])",
       R"({"type":"sync_balance_values","coin":5000}, {"type":"sync_level_values","level":4},)");
  // Seats 0 and 2 of this room are taken, which the row of "Reef" has to show as "x.x.".
  server->Script(
      Json::Parse(R"({"shared":"rooms/23","set":{"places":[{"player":7,"seat":0},{"player":8,"seat":2}]}})"));
  TapText("Coral Party");
  ASSERT_TRUE(Comes([&] { return Shows("Shipwreck"); }));
  // Gives null if no row has this name, so the callers must name a room that is listed.
  auto row = [&](std::string_view room) {
    for (Object* each : Find("Rooms").Children()[0]->Children()) {
      if (each->FindChild("Name")->Get<Text>()->GetText() == room) return each;
    }
    // The cast gives both returns the same type, without which the lambda's return type could not
    // be deduced.
    return static_cast<Object*>(nullptr);
  };
  std::string seats;
  for (Object* seat : row("Reef")->FindChild("Seats")->Children()) seats += seat->IsActive() ? 'x' : '.';
  EXPECT_EQ(seats, "x.x.");

  // Raises the click itself, so the row need not lie where a finger gets to it. This room needs
  // level 5, and the player has 4.
  row("Deep Blue")->FindChild("Enter")->Get<Button>()->Clicked().Raise();
  EXPECT_TRUE(Shows("Reach level 5 to unlock it."));
  row("Shipwreck")->FindChild("Enter")->Get<Button>()->Clicked().Raise();
  ASSERT_TRUE(Comes("Game"));
  // The level's own zone is 21; the one sent is that of the room.
  EXPECT_EQ(server->Received("enter").back().fields["game_zone_id"].Text(), "24");
  EXPECT_TRUE(world.ActiveScene().GetContainer().Get<InitializeGameData>().IsRoom);
}

// Scenes that have to be downloaded first.
struct FarScenes : ISceneLoader, Scoped {
  bool ContainsScene(std::string_view) const override { return true; }
  int64_t IsNeedDownload(std::string_view) const override { return missing; }
  // Only announces a download, which then stays under way until the test changes the fields below.
  // The names are strung together, so a second request would show in them.
  void Download(std::string scene) override {
    asked += scene;
    auto download = std::make_shared<SceneDownloadOperation>();
    download->SizeWhenStart = missing;
    running.Set(download);
  }
  Stream<SceneDownload> ObserveDownloadProgress(std::string_view) override { return running.Values(); }
  Task<> LoadAsync(std::string) override { return {}; }
  Task<> LoadAdditiveAsync(std::string) override { return {}; }
  void SetTransition(ISceneTransition&) override {}
  void Reboot() override {}

  // This is 3.5 times 1,048,576, which is shown rounded up, as "4MB".
  int64_t missing = 3'670'016;
  std::string asked;
  Property<SceneDownload> running;
};

TEST_F(LobbyTest, AGameIsDownloadedBeforeItIsEntered) {
  installMore = [](Container& game) { game.Bind<FarScenes>().As<ISceneLoader>(); };
  Open(oneGame);
  auto& scenes = Get<FarScenes>();
  EXPECT_TRUE(Shows("4MB"));
  TapText("Lucky Harbor");
  TapText("Lucky Harbor");  // waits
  EXPECT_EQ(scenes.asked, "lucky_harbor");
  // Nothing may be missing any more by the time the end of the download is announced, as whoever
  // hears of it may ask for the size again.
  scenes.missing = 0;
  scenes.running.Set(nullptr);
  EXPECT_FALSE(Shows("4MB"));
  TapText("Lucky Harbor");
  EXPECT_TRUE(Comes("GameLevelSelectionWindow"));
  EXPECT_EQ(scenes.asked, "lucky_harbor");
}

// A promotion is content of its own, which may still be on its way.
TEST_F(LobbyTest, APromotionShowsAsSoonAsItIsThere) {
  Open(R"("nodes":[{"name":"sale","type":"promotion_entrance","parent":"root"}])");
  std::string said;
  // The listener writes to a local, so the former one has to be back in place before the test
  // ends.
  LogListener before = SetLogListener([&](LogLevel, std::string_view who, std::string_view text) {
    said += fmt::format("{}: {}\n", who, text);
  });
  loop.Advance(3);
  SetLogListener(before);
  EXPECT_EQ(said, "") << "nothing is wrong yet";
  EXPECT_TRUE(world.FindByName("Placeholder"));
  // The content goes by the node's name with "-Entrance" behind it. Once that is known the banner
  // takes the placeholder's place, without a new lobby from the server.
  Run(R"({"type":"sync_resources_data","data":{"sale-Entrance":"lobby/banner_welcome"}})");
  loop.Advance(1.1);
  EXPECT_TRUE(Shows("Welcome!"));
  EXPECT_FALSE(world.FindByName("Placeholder"));
}

}  // namespace
}  // namespace tidewheel::shell
