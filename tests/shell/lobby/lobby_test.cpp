#include "shell/lobby/initialize_game_data.h"
#include "tests/shell/lobby/game.h"

namespace tidewheel::shell {
namespace {

constexpr const char* oneGame = R"(
  "nodes":[{"name":"loop_scroll_container","type":"default","parent":"root"},
           {"name":"sample","type":"game_entrance","parent":"loop_scroll_container"}],
  "games":[{"id":"1","name":"sample","bet_type":"coin","game_levels":[
           {"id":"l1","game_zone_id":"1","title":"Harbour","bets":[1000,5000,50000]}]}])";

// As the game's scene has it.
struct GameManager : Scoped {
  GameManager(const GameInfo& game, const GameLevelInfo& level, const InitializeGameData& data)
      : game(game), level(level), data(data) {}
  const GameInfo& game;
  const GameLevelInfo& level;
  const InitializeGameData& data;
};

TEST_F(LobbyTest, ThePlayerFindsAGameAndEntersIt) {
  Open(oneGame, R"({"type":"sync_balance_values","coin":999},)");
  TapText("Lucky Cherries");
  ASSERT_TRUE(Comes([&] { return Shows("Bet 1K to 50K"); }));
  TapText("Harbour");
  EXPECT_TRUE(Shows("Not enough"));
  EXPECT_TRUE(server->Received("enter").empty());
  TapText("OK");

  Run(R"({"type":"sync_balance_values","coin":1000})");
  TapText("Harbour");
  TapText("Harbour");  // once is enough
  ASSERT_TRUE(Comes("Game"));
  auto entered = server->Received("enter");
  ASSERT_EQ(entered.size(), 1u);
  EXPECT_EQ(entered[0].fields.Write(), R"({"game_zone_id":"1","user_uuid":"u7"})");

  Container& scene = world.ActiveScene().GetContainer();
  scene.Bind<GameManager>();
  const auto& manager = scene.Get<GameManager>();
  EXPECT_EQ(manager.game.name, "sample");
  EXPECT_EQ(manager.level.Id + manager.level.Name, "l1Harbour");
  EXPECT_GT(manager.data.LastRunSpinResult()["id"].Integer(), 0);
  EXPECT_EQ(manager.data.Batch.Size(), 20u);
}

}  // namespace
}  // namespace tidewheel::shell
