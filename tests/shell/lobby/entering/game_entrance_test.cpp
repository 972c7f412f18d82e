/*
 * Drives the tiles of games in the lobby through their stages: announced, on preview, public for a
 * while, locked by level, or open. Open builds a lobby from nodes and game infos, Run plays
 * further events, and a tap shows which window or hint the stage leads to. Stages depend on the
 * server's time, the player's level and what has been paid, so the tests set these first and then
 * let the clock or an event change them.
 */
#include "account/money/current_user_balance.h"
#include "core/screen/screen_manager.h"
#include "core/text/localize_manager.h"
#include "engine/lists/recycling_list.h"
#include "shell/lobby/games/game_entrance_view.h"
#include "tests/shell/lobby/game.h"
#include "tests/shell/lobby/nodes.h"

namespace tidewheel::shell {
namespace {

// What the tile of a game says, and what a tap on it leads to.
TEST_F(LobbyTest, ATileFollowsItsGame) {
  Open(
      R"("nodes":[{"name":"lucky_harbor","type":"game_entrance","parent":"root"}], "games":[{"name":"lucky_harbor"}])",
      R"({"type":"sync_level_values","level":15},)");
  const char* parts[] = {"ComingSoon", "Badges/Preview", "Badges/Countdown", "Badges/Level", "Lock"};
  // The time is 1000 and the level 15 in each case. A limit that is just reached no longer holds:
  // "coming_until" 1000 already gives the preview, and "level_locked_until" 15 shows its badge but
  // no lock, while 16 locks. A public time still running opens the game even below level 20.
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
    // Each case lets 0.7 seconds pass, so the time is set back to 1000 to keep 1010 ahead.
    Run(R"({"type":"sync_server_time","time":1000})");
    Run(R"({"type":"update_game_infos","games":[{"name":"lucky_harbor")" + info + "}]}");
    std::string shown;
    for (const char* part : parts) {
      Object* object = Find("lucky_harbor").FindChild(part);
      if (object->IsActive()) shown += object->Name() + ' ';
    }
    EXPECT_EQ(shown, c.shown) << c.info;
    TapText("Lucky Harbor");
    loop.Advance(0.7);
    Object* opened = world.FindByName(c.opened);
    EXPECT_TRUE(opened) << c.info;
    // A window is a root and is removed here, or it would cover the tile in the next case. A
    // bubble has a parent and is left to it.
    if (opened && !opened->Parent()) opened->DestroyNow();
  }
}

TEST_F(LobbyTest, AStageEndsWithItsTime) {
  // The tile is announced for two seconds and on preview for two more. Both later limits end at
  // 1004, after which the game is simply open.
  Open(R"("nodes":[{"name":"lucky_harbor","type":"game_entrance","parent":"root"}],
          "games":[{"name":"lucky_harbor","coming_until":1002,"experience_until":1004,"public_until":1004}])",
       R"({"type":"sync_server_time","time":1000},)");
  EXPECT_TRUE(world.FindByName("ComingSoon"));
  loop.Advance(2);
  EXPECT_FALSE(world.FindByName("ComingSoon"));
  EXPECT_TRUE(world.FindByName("Preview"));
  loop.Advance(2);
  EXPECT_FALSE(world.FindByName("Preview"));
  EXPECT_FALSE(world.FindByName("Lock"));
}

TEST_F(LobbyTest, WhatATileHasOpenedClosesWhenItNoLongerHolds) {
  // The window is checked once before 1006 and once after it. When the public time or the paid
  // preview ends, level 15 is too low for 16 and the window closes; a game that asks for 15 keeps
  // its window. The announcement closes although the game is then open.
  struct {
    const char *info, *window;
    bool stays;
  } cases[] = {
      {R"("coming_until":1006)", "ComingSoonWindow", false},
      {R"("public_until":1006,"level_locked_until":16)", "GameLevelSelectionWindow", false},
      {R"("public_until":1006,"level_locked_until":15)", "GameLevelSelectionWindow", true},
      {R"("experience_until":1006,"paid_for_unlock_exp":true,"level_locked_until":16)",
       "GameLevelSelectionWindow", false},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.info);
    Open(
        fmt::format(
            R"("nodes":[{{"name":"lucky_harbor","type":"game_entrance","parent":"root"}}],"games":[{{"name":"lucky_harbor",{}}}])",
            c.info),
        R"({"type":"sync_level_values","level":15},{"type":"sync_server_time","time":1000},)");
    TapText("Lucky Harbor");
    ASSERT_TRUE(Comes(c.window));
    loop.Advance(1);
    EXPECT_TRUE(world.FindByName(c.window));
    loop.Advance(6);
    EXPECT_EQ(world.FindByName(c.window) != nullptr, c.stays);
  }
}

TEST_F(LobbyTest, ATileOpensWithTheLevelThatItAsksFor) {
  // The level may be set outright or reached by experience: the 100 points are the first amount in
  // "level_config" and must be enough to lift 15 to 16.
  for (const char* event :
       {R"({"type":"sync_level_values","level":16})", R"({"type":"add_exp","exp":100})"}) {
    SCOPED_TRACE(event);
    Open(
        R"("nodes":[{"name":"moon_rabbit","type":"game_entrance","parent":"root"}],
            "games":[{"name":"moon_rabbit","level_locked_until":16}])",
        R"({"type":"sync_level_values","level":15,"level_config":[{"level_up_exp":100},{"level_up_exp":900}]},)");
    EXPECT_TRUE(world.FindByName("Lock"));
    TapText("Moon Rabbit");
    ASSERT_TRUE(Comes("LevelBubble"));
    Run(event);
    loop.RunUntil([&] { return !world.FindByName("Lock"); }, 20);
    // Neither may be left: a hint that outlived the lock would offer to open a game that is open.
    EXPECT_FALSE(world.FindByName("Lock") || world.FindByName("LevelBubble")) << "nothing is for sale";
  }
}

TEST_F(LobbyTest, ATileOfAnotherGameFollowsTheFirstNoMore) {
  Open(
      R"("nodes":[{"name":"lucky_harbor","type":"game_entrance","parent":"root"}], "games":[{"name":"lucky_harbor"}])");
  for (const char* game : {"unknown", "lucky_harbor"}) {
    // Only the game the tile follows changes; the object is still called "lucky_harbor", so it can
    // be found again in the second round. The unknown name must ignore the update, and the old
    // name must take it.
    Find("lucky_harbor").Get<GameEntranceView>()->SetName(game);
    Run(R"({"type":"update_game_infos","games":[{"name":"lucky_harbor","level_locked_until":20}]})");
    EXPECT_EQ(world.FindByName("Lock") != nullptr, game == std::string("lucky_harbor"));
  }
}

// A closed game comes into view, and says what opens it. What the server refuses costs nothing.
TEST_F(LobbyTest, GemsOpenAGameEarly) {
  core::Utils::LocalizeManager().SetCurrentLanguageCode("zh-CN");
  Open(ListWith({{"lucky_harbor"},
                 {"lantern_night"},
                 {"clover_hill"},
                 {"grid", "grid_container"},
                 {"moon_rabbit", "game_entrance_small", "grid"}}) +
           R"("games":[{"name":"lucky_harbor"}, {"name":"lantern_night"}, {"name":"clover_hill"},
                   {"name":"moon_rabbit","level_locked_until":10,"unlock_gem":35}])",
       R"({"type":"sync_balance_values","gem":100},)");
  // The lobby was built in Chinese, so the English hint further down shows that a tile follows a
  // later change of language.
  core::Utils::LocalizeManager().SetCurrentLanguageCode("en");
  auto& list = *Find("loop_scroll_container").Get<RecyclingList>();
  list.SetPosition(list.Range() / 2);
  loop.Advance(0.1);
  TapText("Moon Rabbit");
  loop.Advance(1);
  // The small tile sits in the grid, the last node of the list, so bringing it into view scrolls
  // from the middle to the very end.
  EXPECT_FLOAT_EQ(list.Position(), list.Range());
  // A node added to the lobby must not close the hint that is open.
  Run(R"({"type":"add_lobby_node",
          "node":{"name":"sale","type":"entrance_loader","parent":"loop_scroll_container"}})");
  EXPECT_TRUE(Shows("Opens at level 10. Play it now?"));

  const ReadOnlyProperty<int64_t>& gems = Get<account::CurrentUserBalance>().Gem();
  // Only the next unlock is refused; the one after it gets the server's own answer.
  server->Add({.on = "unlock", .answer = 422});
  Tap("Unlock");
  // The price is taken off at once, before any answer: 100 - 35 = 65. The refusal then gives it
  // back, and the second try keeps it.
  EXPECT_EQ(gems.Current(), 65);
  EXPECT_TRUE(Comes([&] { return gems.Current() == 100; }));
  loop.Advance(0.5);
  TapText("OK");
  loop.Advance(0.5);
  Tap("Unlock");
  ASSERT_TRUE(Comes([&] { return !world.FindByName("Lock"); }));
  EXPECT_EQ(gems.Current(), 65);
  EXPECT_EQ(server->Received("unlock").back().fields.Write(),
            R"({"tag":"unlock_game","gem":"35","game":"moon_rabbit"})");
}

// The hint has its price just where he has tapped, or a little beside.
TEST_F(LobbyTest, WhoTapsALockedGameTwiceHasNotPaidForIt) {
  Open(R"("nodes":[{"name":"moon_rabbit","type":"game_entrance","parent":"root"}],
          "games":[{"name":"moon_rabbit","level_locked_until":16,"unlock_gem":35}])",
       R"({"type":"sync_balance_values","gem":100},)");
  const ReadOnlyProperty<int64_t>& gems = Get<account::CurrentUserBalance>().Gem();
  TapText("Moon Rabbit");
  loop.Advance(1);
  const Rect button = stage.ViewOf(Find("Unlock")).ToScreen(Find("Unlock"));
  // A point just inside the left edge of the button, which a first tap on the tile can hit before
  // the hint is there.
  const Vector2 price{button.x + 1, button.Center().y};
  for (float beside : {0, 9}) {
    // Five seconds are enough for the hint to close by itself, so each round begins with a tile
    // that has none.
    loop.Advance(5);
    ASSERT_FALSE(world.FindByName("Unlock"));
    Tap({price.x - beside, price.y});
    loop.Advance(0.4);
    // The second tap comes 0.4 seconds after the first and lands on the price, but must not buy.
    // Another 0.3 seconds later, the same tap does.
    Tap(price);
    EXPECT_EQ(gems.Current(), 100) << beside;
  }
  loop.Advance(0.3);
  Tap(price);
  EXPECT_EQ(gems.Current(), 65);
}

// A game may be in the lobby twice: the tile that was tapped comes into view, with its hint.
TEST_F(LobbyTest, AHintShowsOnTheTileThatWasTapped) {
  Open(ListWith({{"moon_rabbit"},
                 {"lucky_harbor"},
                 {"lantern_night"},
                 {"clover_hill"},
                 {"derby"},
                 {"moon_rabbit"}}) +
       R"("games":[{"name":"lucky_harbor"}, {"name":"lantern_night"},
      {"name":"clover_hill"}, {"name":"derby"}, {"name":"moon_rabbit","level_locked_until":10}])");
  for (bool isStanding : {false, true}) {
    // The lobby has one list for each orientation, under different names, so the list is looked up
    // anew after the turn.
    core::Utils::ScreenManager().SetOrientation(!isStanding, isStanding);
    loop.Advance(0.1);
    auto& list = *Find(isStanding ? "Portrait" : "loop_scroll_container").Get<RecyclingList>();
    for (int index : {0, 5}) {
      // Half of it is out of view.
      float way = list.SizeOf(index) / 2;
      // The first tile is cut off at the start of the list and the last at its end. Showing them
      // whole must lead exactly to 0 and to the full range.
      list.SetPosition(index == 0 ? list.StartOf(0) + way : list.Range() - way);
      loop.Advance(0.1);
      Object& tile = *list.CellAt(index);
      // The click is raised on the tile itself, so it does not matter which half is on the screen.
      tile.Get<Button>()->Clicked().Raise();
      loop.Advance(1);
      EXPECT_EQ(list.Position(), index == 0 ? 0 : list.Range());
      // Both tiles have the same name, so the hint is looked for within the tapped one; a search
      // through the world could find the other's.
      EXPECT_TRUE(tile.FindChild("LevelBubble")->IsActive());
    }
    if (!isStanding) continue;
    // Nor does a tile stay beneath the bar.
    list.SetPosition(list.StartOf(2) - 20);
    loop.Advance(0.1);
    Object& tile = *list.CellAt(2);
    // The third tile is given the locked game, so that its click opens a hint and moves the list.
    tile.Get<GameEntranceView>()->SetName("moon_rabbit");
    tile.Get<Button>()->Clicked().Raise();
    loop.Advance(1);
    // Despite its name this gives the whole rectangle on the screen. The check adds the tile's
    // height to its y, so the entire tile has to end where the bar begins.
    auto top = [&](Object& object) { return stage.ViewOf(object).ToScreen(object); };
    EXPECT_LE(top(tile).y + top(tile).height, top(Find("TopBar")).y);
  }
}

// Lets a test decide who is a subscriber, and counts how often the store is opened.
struct Store : ISubscriptions, Scoped {
  Stream<bool> IsSubscriberObservable() const override { return isSubscriber.Values(); }
  void OpenStore() override { ++opened; }
  Property<bool> isSubscriber;
  int opened = 0;
};

TEST_F(LobbyTest, ASubscriptionOpensAPreview) {
  std::string lobby = R"("nodes":[{"name":"lucky_harbor","type":"game_entrance","parent":"root"}],
      "games":[{"name":"lucky_harbor","experience_until":9999999999}])";
  // This is read when a game is installed, so it has to be set before Open. Here the game gets no
  // subscriptions at all, and the hint must do without its button.
  installMore = [](Container& game) { game.BindFrom<ISubscriptions>([](Container&) { return nullptr; }); };
  Open(lobby);
  TapText("Lucky Harbor");
  loop.Advance(0.5);
  EXPECT_FALSE(Shows("Subscribe")) << "nobody sells any";

  installMore = [](Container& game) { game.Bind<Store>().As<ISubscriptions>(); };
  Open(lobby);
  auto& store = Get<Store>();
  TapText("Lucky Harbor");
  loop.Advance(0.5);
  Tap("Subscribe");
  EXPECT_EQ(store.opened, 1);
  store.isSubscriber.Set(true);
  // No frame runs in between: the lock has to go as soon as the subscription is reported.
  EXPECT_FALSE(world.FindByName("Lock"));
}

TEST_F(LobbyTest, AnAnnouncedGameSaysSoWithoutItsWindow) {
  Open(R"("nodes":[{"name":"lucky_harbor","type":"game_entrance","parent":"root"}],
          "games":[{"name":"lucky_harbor","coming_until":9999999999}])");
  // The window's resource now points to one that does not exist, so the tile has to fall back on a
  // plain dialog.
  Run(R"({"type":"sync_resources_data","data":{"lobby/coming_soon":"missing"}})");
  TapText("Lucky Harbor");
  EXPECT_TRUE(Comes("DialogWindow"));
}

}  // namespace
}  // namespace tidewheel::shell
