/*
 * Checks how a game's tile goes through its stages, from coming soon over preview and level lock
 * to open, and what a tap does in each. The tests open a lobby with the tile, send new game data
 * or let time pass, and read the stage from the parts that are active. The last one follows an
 * unlock with gems through the player's balance and the server's answer.
 */
#include "account/current_user_balance.h"
#include "engine/lists/recycling_list.h"
#include "shell/lobby/game_entrance_view.h"
#include "tests/shell/lobby/game.h"

namespace tidewheel::shell {
namespace {

// What the tile of a game says, and what a tap on it leads to.
TEST_F(LobbyTest, ATileFollowsItsGame) {
  // Level 15 is what the cases below turn on: a lock until 15 is open already, one until 16 is
  // still closed.
  Open(R"("nodes":[{"name":"sample","type":"game_entrance","parent":"root"}], "games":[{"name":"sample"}])",
       R"({"type":"sync_level_values","level":15},)");
  // The active ones among these, in this order and each with a space behind its name, make up the
  // string to compare.
  const char* parts[] = {"ComingSoon", "Badges/Preview", "Badges/Countdown", "Badges/Level", "Lock"};
  // The times are to be read against a server clock of 1000: "coming_until" 1010 is still ahead,
  // 1000 is just over. A stage that is open to the public goes before the level lock, so level 15
  // gets into a game locked until 20; having paid takes away the Lock in the same way.
  struct {
    const char *info, *shown, *opened;
  } cases[] = {
      {"", "", "GameLevelSelectionWindow"},
      {R"("coming_until":1010)", "ComingSoon ", "ComingSoonWindow"},
      {R"("coming_until":1000,"experience_until":1010,"experience_gem":30)", "Preview Countdown Lock ",
       "SubscribeBubble"},
      {R"("experience_until":1010,"paid_for_unlock_exp":true)", "Preview Countdown ",
       "GameLevelSelectionWindow"},
      {R"("public_until":1010,"level_locked_until":20)", "Countdown ", "GameLevelSelectionWindow"},
      {R"("level_locked_until":15)", "Level ", "GameLevelSelectionWindow"},
      {R"("level_locked_until":16,"unlock_gem":50)", "Level Lock ", "LevelBubble"},
      {R"("level_locked_until":16,"paid_for_unlock":true)", "Level ", "GameLevelSelectionWindow"},
      {R"("coming_until":1010,"vip_locked_until":1)", "ComingSoon ", "DialogWindow"},
  };
  for (auto& c : cases) {
    std::string info = *c.info ? std::string(",") + c.info : "";
    // The clock is set back for each case, as every tap below lets half a second pass.
    Run(R"({"type":"sync_server_time","time":1000})");
    // The new data replaces the old as a whole: members of an earlier case, such as
    // "experience_until", no longer count.
    Run(R"({"type":"update_game_infos","games":[{"name":"sample")" + info + "}]}");
    std::string shown;
    for (const char* part : parts) {
      Object* object = Find("sample").FindChild(part);
      if (object->IsActive()) shown += object->Name() + ' ';
    }
    EXPECT_EQ(shown, c.shown) << c.info;
    TapText("Lucky Cherries");
    loop.Advance(0.5);
    Object* opened = world.FindByName(c.opened);
    EXPECT_TRUE(opened) << c.info;
    // Left standing, a GameLevelSelectionWindow from one case would be found in a later one, even
    // if that tap had opened nothing.
    if (opened && !opened->Parent()) opened->DestroyNow();
  }
}

TEST_F(LobbyTest, AStageEndsWithItsTime) {
  Open(R"("nodes":[{"name":"sample","type":"game_entrance","parent":"root"}],
          "games":[{"name":"sample","coming_until":1002,"experience_until":1004,"public_until":1004}])",
       R"({"type":"sync_server_time","time":1000},)");
  EXPECT_TRUE(world.FindByName("ComingSoon"));
  // No event comes in between: the tile has to notice by itself that the clock has passed 1002,
  // and then 1004.
  loop.Advance(2);
  EXPECT_FALSE(world.FindByName("ComingSoon"));
  EXPECT_TRUE(world.FindByName("Preview"));
  loop.Advance(2);
  EXPECT_FALSE(world.FindByName("Preview"));
  EXPECT_FALSE(world.FindByName("Lock"));
}

TEST_F(LobbyTest, ATileOfAnotherGameFollowsTheFirstNoMore) {
  Open(R"("nodes":[{"name":"sample","type":"game_entrance","parent":"root"}], "games":[{"name":"sample"}])");
  for (const char* game : {"unknown", "sample"}) {
    // Only the game that the tile follows changes here. The object keeps its own name, so "sample"
    // still finds it in the second round.
    Find("sample").Get<GameEntranceView>()->SetName(game);
    Run(R"({"type":"update_game_infos","games":[{"name":"sample","level_locked_until":20}]})");
    EXPECT_EQ(world.FindByName("Lock") != nullptr, game == std::string("sample"));
  }
}

// A closed game comes into view, and says what opens it. What the server refuses costs nothing.
TEST_F(LobbyTest, GemsOpenAGameEarly) {
  Open(R"("nodes":[{"name":"loop_scroll_container","type":"default","parent":"root"},
                   {"name":"sample","type":"game_entrance","parent":"loop_scroll_container"},
                   {"name":"lantern_night","type":"game_entrance","parent":"loop_scroll_container"},
                   {"name":"clover_hill","type":"game_entrance","parent":"loop_scroll_container"},
                   {"name":"grid","type":"grid_container","parent":"loop_scroll_container"},
                   {"name":"moon_rabbit","type":"game_entrance_small","parent":"grid"}],
          "games":[{"name":"sample"}, {"name":"lantern_night"}, {"name":"clover_hill"},
                   {"name":"moon_rabbit","level_locked_until":10,"unlock_gem":50}])",
       R"({"type":"sync_balance_values","gem":100},)");
  auto& list = *Find("loop_scroll_container").Get<RecyclingList>();
  list.SetPosition(list.Range() / 2);
  loop.Advance(0.1);
  TapText("Moon Rabbit");
  loop.Advance(1);
  // Entry 3 is the grid that holds the tile, after three large tiles; its end now lies at the end
  // of the view.
  EXPECT_FLOAT_EQ(list.Position() + list.ViewSize(), list.StartOf(3) + list.SizeOf(3));

  const ReadOnlyProperty<int64_t>& gems = Get<account::CurrentUserBalance>().Gem();
  // Refuses the first request; the second tap gets the server's usual answer.
  server->Add({.on = "unlock", .answer = 422});
  Tap("Unlock");
  // The price is taken off before the server has answered, 100 - 50, and given back when the
  // refusal arrives.
  EXPECT_EQ(gems.Current(), 50);
  EXPECT_TRUE(Comes([&] { return gems.Current() == 100; }));
  Tap("Unlock");
  ASSERT_TRUE(Comes([&] { return !world.FindByName("Lock"); }));
  EXPECT_EQ(gems.Current(), 50);
  // The refused request is in the list too, so the last one is looked at.
  EXPECT_EQ(server->Received("unlock").back().fields.Write(),
            R"({"tag":"unlock_game","gem":"50","game":"moon_rabbit"})");
}

}  // namespace
}  // namespace tidewheel::shell
