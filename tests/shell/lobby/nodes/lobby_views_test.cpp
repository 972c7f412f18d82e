/*
 * Opens the lobby in a simulated game, sends it server events, taps and turns of the screen, and
 * reads from the world which objects appear, in what order, and how lists, pages and windows
 * react. An event changes the nodes or the games, and the views follow, which is why many tests
 * advance the loop a little before they look. The fixture's Nodes turns the places of the node
 * views into one string, so that order can be compared as text.
 */
#include "core/screen/screen_manager.h"
#include "engine/lists/paged_area.h"
#include "engine/lists/recycling_list.h"
#include "shell/lobby/games/game_asset_provider.h"
#include "shell/lobby/lobby_chat_entrance.h"
#include "shell/lobby/nodes/node_view.h"
#include "tests/shell/lobby/game.h"
#include "tests/shell/lobby/nodes.h"

namespace tidewheel::shell {
namespace {

// A tile needs an entry here: a node such as "unknown", which has none, isn't shown. The text ends
// without a comma, so it goes last in what Open is given.
constexpr const char* games =
    R"("games":[{"name":"lucky_harbor"},{"name":"lantern_night"},{"name":"derby"},{"name":"clover_hill"},
        {"name":"moon_rabbit"}])";

class LobbyViewsTest : public LobbyTest {
 protected:
  // The nodes below an object, in the order in which they lie there.
  std::string Nodes(std::string_view name) {
    // One number stands for each place, and height weighs 100 times as much as x, so rows come
    // first and x decides within a row. With no size, x 2 and y 1 give -98, while x -3 and y 0
    // give -3: the higher one goes first although it lies further right.
    std::vector<std::pair<float, std::string>> places;
    for (NodeView* view : Find(name).GetAllInChildren<NodeView>()) {
      Object& object = view->GetObject();
      Vector3 at = object.Position();  // the middle: that of its upper edge counts
      std::pair place(at.x - 100 * at.y - object.Size().y / 2, object.Name());
      // The object asked for is itself left out, and views that share both name and place are
      // listed once.
      if (object.Name() != name && std::ranges::find(places, place) == places.end()) places.push_back(place);
    }
    std::ranges::sort(places);
    std::string names;
    for (const auto& [at, node] : places) names += node + ' ';
    return names;
  }
};

// In every kind of container a node lies among its siblings where the server's list has it.
TEST_F(LobbyViewsTest, NodesComeAndGoInTheirPlaces) {
  struct {
    const char *container, *type, *game;
  } cases[] = {
      {"loop_scroll_container", "default", "game_entrance_small"},
      {"page_container", "default", "game_entrance"},
      {"grid", "grid_container", "game_entrance_small"},
  };
  for (auto& c : cases) {
    auto node = [&](const char* name) {
      return fmt::format(R"({{"name":"{}","type":"{}","parent":"{}"}})", name, c.game, c.container);
    };
    // The parent of "far" is no node, so "far" never shows up in the expected strings, yet it
    // takes a place in the server's list.
    Open(fmt::format(
        R"("nodes":[{{"name":"{}","type":"{}","parent":"root"}},{},{{"name":"far","parent":"x"}},{}],{})",
        c.container, c.type, node("lucky_harbor"), node("lantern_night"), games));
    EXPECT_EQ(Nodes(c.container), "lucky_harbor lantern_night ");
    // The list holds the container at 0, lucky_harbor at 1, far at 2 and lantern_night at 3. Index
    // 3 therefore puts derby before lantern_night, although only one of its siblings comes
    // earlier.
    Run(R"({"type":"insert_lobby_node","index":3,"node":)" + node("derby") + "}");
    Run(R"({"type":"add_lobby_node","node":)" + node("clover_hill") + "}");
    Run(R"({"type":"add_lobby_node","node":)" + node("unknown") + "}");
    loop.Advance(0.1);
    EXPECT_EQ(Nodes(c.container), "lucky_harbor derby lantern_night clover_hill ");
    Run(R"({"type":"remove_lobby_node","name":"lantern_night"})");
    loop.Advance(0.1);
    EXPECT_EQ(Nodes(c.container), "lucky_harbor derby clover_hill ");
  }
}

// Nor does a container take up room as long as there is nothing to show in it.
TEST_F(LobbyViewsTest, TheLobbyShowsTheGamesThatTheServerHas) {
  // The grid is there only together with moon_rabbit, and sweet_valley only together with derby
  // and clover_hill, the games of that group.
  const std::string nodes = ListWith({{"grid", "grid_container"},
                                      {"moon_rabbit", "game_entrance_small", "grid"},
                                      {"lucky_harbor"},
                                      {"sweet_valley", "game_entrance_group"}});
  Open(nodes + R"("games":[{"name":"lucky_harbor"}])");
  struct {
    const char *games, *shown;
  } cases[] = {
      {R"({"name":"lucky_harbor"},{"name":"moon_rabbit"})", "grid lucky_harbor moon_rabbit "},
      {R"({"name":"derby"},{"name":"clover_hill"},{"name":"lucky_harbor"})",
       "lucky_harbor sweet_valley derby clover_hill "},
      {R"({"name":"lucky_harbor"})", "lucky_harbor "},
      {"", ""},
      {R"({"name":"lucky_harbor","level_locked_until":20})", "lucky_harbor "},
  };
  EXPECT_EQ(Nodes("loop_scroll_container"), "lucky_harbor ");
  for (auto& c : cases) {
    Run(R"({"type":"render_scene_lobby",)" + nodes + R"("games":[)" + c.games + "]}");
    loop.Advance(0.1);
    EXPECT_EQ(Nodes("loop_scroll_container"), c.shown) << c.games;
  }
  // The last case closes lucky_harbor until level 20. Its tile stays, unlike that of a game the
  // server doesn't list, but now there is a lock.
  EXPECT_TRUE(world.FindByName("Lock"));
}

TEST_F(LobbyViewsTest, ABannerTurnsItsPages) {
  Open(R"("nodes":[{"name":"page_container","type":"default","parent":"root"},
      {"name":"banner_welcome","type":"default","parent":"page_container"},
      {"name":"banner_jackpots","type":"default","parent":"page_container"}])");
  auto& pages = *Find("page_container").GetInChildren<PagedArea>();
  EXPECT_EQ(pages.PageCount(), 2);
  std::string seen;
  // A step of 10.5 is long enough for one turn and too short for two. From page 0 of two pages
  // this gives 1, 0, 1.
  for (int i = 0; i < 3; ++i) {
    loop.Advance(10.5);
    seen += std::to_string(pages.Page());
  }
  // The third page comes while page 1 is in view. The turning goes on to 2 and then back through 1
  // and 0 to 1, without a jump from the last page to the first, so the seven steps read 1012101.
  Run(R"({"type":"add_lobby_node","node":{"name":"banner_friends","type":"default","parent":"page_container"}})");
  for (int i = 0; i < 4; ++i) {
    loop.Advance(10.5);
    seen += std::to_string(pages.Page());
  }
  EXPECT_EQ(seen, "1012101");
}

// It has nothing to turn: the finger moves the list around it.
TEST_F(LobbyViewsTest, ABannerOfOnePageStandsStill) {
  Open(ListWith({{"page_container", "default"},
                 {"banner_welcome", "default", "page_container"},
                 {"banner_friends", "default", "page_container"},
                 {"lucky_harbor"},
                 {"derby"}}) +
       games);
  auto& pages = *Find("page_container").GetInChildren<PagedArea>();
  // The second page is in view when it is taken away, so the banner has to come back to position 0
  // and not stay where no page is left.
  pages.ScrollToPage(1, 0);
  loop.Advance(0.1);
  Run(R"({"type":"remove_lobby_node","name":"banner_friends"})");
  EXPECT_EQ(pages.Position(), 0);

  // The finger goes down on the banner and moves 40 to the left. The banner keeps its position
  // while the list that holds it scrolls.
  Vector2 finger = Middle("page_container");
  Press(finger);
  Move(finger - Vector2(20, 0));
  Move(finger - Vector2(40, 0));
  EXPECT_EQ(pages.Position(), 0);
  EXPECT_GT(Find("loop_scroll_container").Get<RecyclingList>()->Position(), 0);
}

TEST_F(LobbyViewsTest, TheLobbyIsAsThePlayerLeftIt) {
  Open(ListWith({{"lucky_harbor"}, {"lantern_night"}, {"derby"}, {"clover_hill"}, {"moon_rabbit"}}) + games);
  // Two things have to outlast the visit to a game: how far the list was scrolled, and that the
  // VIP hall was open. The window itself goes with the lobby and is opened anew on the way back.
  Find("loop_scroll_container").Get<RecyclingList>()->SetFraction(0.75f);
  Tap("VipHall");
  ASSERT_TRUE(Comes([&] { return Shows("VIP 1"); }));

  Run(R"({"type":"load_scene","scene":"lucky_harbor"})");
  ASSERT_TRUE(Comes("Game"));
  EXPECT_FALSE(world.FindByName("VipLobbyWindow"));
  Run(R"({"type":"load_scene","scene":"Lobby"})");
  ASSERT_TRUE(Comes([&] { return Shows("VIP 1"); }));
  loop.Advance(1);
  EXPECT_FLOAT_EQ(Find("loop_scroll_container").Get<RecyclingList>()->Fraction(), 0.75f);

  // What the player has closed stays closed when the lobby is loaded again.
  Tap("Close");
  Run(R"({"type":"load_scene","scene":"Lobby"})");
  loop.Advance(2);
  EXPECT_FALSE(world.FindByName("VipLobbyWindow"));
}

// On a standing screen all games lie in three columns, whatever they lie in otherwise.
TEST_F(LobbyViewsTest, AStandingScreenShowsAllGames) {
  Open(ListWith({{"lucky_harbor"},
                 {"sweet_valley", "game_entrance_group"},
                 {"grid", "grid_container"},
                 {"moon_rabbit", "game_entrance_small", "grid"},
                 {"unknown", "game_entrance_small", "grid"}}) +
       games);
  // The first flag stands for a lying screen and the second for a standing one; one of them is set
  // in each call here.
  core::Utils::ScreenManager().SetOrientation(false, true);
  loop.Advance(0.1);
  EXPECT_FALSE(world.FindByName("loop_scroll_container"));
  // The group gives way to its games derby and clover_hill, and moon_rabbit comes without its
  // grid. Lantern_night is missing because no node names it, "unknown" because it is no game of
  // the server.
  EXPECT_EQ(Nodes("Portrait"), "lucky_harbor derby clover_hill moon_rabbit ");
  core::Utils::ScreenManager().SetOrientation(true, false);
  loop.Advance(0.1);
  EXPECT_TRUE(world.FindByName("loop_scroll_container"));
  EXPECT_FALSE(world.FindByName("Portrait"));
}

// As many levels as a game may have can be reached; those that are closed say what opens them.
TEST_F(LobbyViewsTest, AllLevelsOfAGameCanBeChosen) {
  std::string levels;
  // Levels 1 to 8 are open, with 0 as their limit, and the ninth is closed until level 12.
  for (int i = 1; i <= 9; ++i) {
    levels += fmt::format(R"({}{{"id":"{}","title":"Table {}","bets":[1000],"locked_until":{}}})",
                          i > 1 ? "," : "", i, i, i > 8 ? 12 : 0);
  }
  for (bool isStanding : {false, true}) {
    Open(ListWith({{"lucky_harbor"}}) + R"("games":[{"name":"lucky_harbor","game_levels":[)" + levels +
         "]}]");
    core::Utils::ScreenManager().SetOrientation(!isStanding, isStanding);
    loop.Advance(0.1);
    TapText("Lucky Harbor");
    ASSERT_TRUE(Comes("GameLevelSelectionWindow"));
    loop.Advance(1);
    auto& list = *Find("Levels").Get<ScrollArea>();
    // The closed level is the last one, so the list is scrolled to its end before the test looks
    // for it and taps it.
    list.SetFraction(1);
    loop.Advance(0.1);
    EXPECT_TRUE(Shows("Level 12"));
    TapText("Table 9");
    EXPECT_TRUE(Shows("Reach level 12 to unlock it."));
  }
}

TEST_F(LobbyViewsTest, TheVipHallShowsWhatThereIsToPlay) {
  Open(R"("nodes":[])");
  // A game that isn't known is passed over, while "renamed" is found by its old name. In the
  // second case nothing is left to play, so the window tells that instead. A bet of 20000 is
  // written as 20K.
  struct {
    const char *hall, *shown;
  } cases[] = {
      {R"("enable_tournament":true,"games":[{"name":"lucky_harbor","bet_type":"chip","min_bet":10},
          {"name":"unknown"},{"name":"renamed","old_name":"lantern_night","bet_type":"gem","min_bet":20000}])",
       "Tournament; Min bet: 10 Chip; Min bet: 20K Gem; "},
      {R"("games":[{"name":"unknown"}])", "Nothing is open right now. Please check back later.; "},
  };
  for (bool isStanding : {false, true}) {
    core::Utils::ScreenManager().SetOrientation(!isStanding, isStanding);
    loop.Advance(0.1);
    for (auto& c : cases) {
      // The answer has to be laid ready before the tap, which asks for the hall.
      Answer("vip_hall", fmt::format(R"([{{"type":"render_vip_hall",{}}}])", c.hall));
      Tap("VipHall");
      // One of the two is there as soon as the hall has been filled: the tournament in the first
      // case, the empty notice in the second.
      ASSERT_TRUE(Comes([&] { return world.FindByName("Tournament") || world.FindByName("Empty"); }));
      std::string shown;
      auto& window = Find("VipLobbyWindow");
      for (Text* text : window.GetAllInChildren<Text>()) {
        for (const char* telling : {"Tournament", "Min bet", "Nothing"}) {
          if (!text->GetText().starts_with(telling)) continue;
          shown += text->GetText();
          // The currency of a bet is a picture beside the text, so the name of the active icon is
          // added to what is read.
          for (const char* icon : {"Coin", "Gem", "Chip"}) {
            Object* found = text->GetObject().Parent()->FindChild(icon);
            if (found && found->IsActive()) shown += std::string(" ") + icon;
          }
          shown += "; ";
        }
      }
      EXPECT_EQ(shown, c.shown) << c.hall;
      EXPECT_EQ(window.GetInChildren<RecyclingList>()->IsHorizontal(), !isStanding);
      // Removed at once, so that the next case doesn't find this window in place of its own.
      window.DestroyNow();
    }
  }
}

TEST_F(LobbyViewsTest, TheVipHallFollowsATurnOfTheScreen) {
  Open(R"("nodes":[])");
  Tap("VipHall");
  ASSERT_TRUE(Comes([&] { return Shows("VIP 1"); }));
  // Looks the list up at each call, so the test holds whether a turn keeps the list or builds
  // another.
  auto list = [&]() -> RecyclingList& { return *Find("VipLobbyWindow").GetInChildren<RecyclingList>(); };
  list().SetFraction(1);
  for (bool isStanding : {true, false}) {
    core::Utils::ScreenManager().SetOrientation(!isStanding, isStanding);
    loop.Advance(0.1);
    EXPECT_EQ(list().IsHorizontal(), !isStanding);
    // Cells count from 0. Having been scrolled to the end, the list must still show its last cell
    // after each turn.
    EXPECT_EQ(list().LastShown(), list().CellCount() - 1);
  }
}

TEST_F(LobbyViewsTest, TheRoomListSaysWhenThereAreNoRooms) {
  Open(R"("nodes":[{"name":"coral_party","type":"game_entrance","parent":"root"}],
          "games":[{"name":"coral_party"}])");
  // A room whose level the game doesn't have counts as no room, so both answers lead to the same
  // notice.
  for (const char* rooms : {"[]", R"([{"id":"1","level_id":"gone"}])"}) {
    server->Add({.on = "rooms", .answer = 200, .body = Json::Parse(rooms)});
    TapText("Coral Party");
    EXPECT_TRUE(Comes([&] { return Shows("Nothing is open right now. Please check back later."); })) << rooms;
    Find("RoomListWindow").DestroyNow();
  }
}

// What is taller than its place is cut in the middle, and a line runs across.
TEST_F(LobbyViewsTest, BackgroundsOfGamesFitOnSmallTiles) {
  Open(R"("nodes":[])");
  float tile = catalog->GetTemplate("lobby/game_entrance_small")->Size().y;
  // Goes through the real content by a relative path, so the test has to run from the folder that
  // holds it.
  for (const auto& game : std::filesystem::directory_iterator("content/games")) {
    const GameAsset* asset = Get<GameAssetProvider>().Get(game.path().filename().string());
    Sprite picture = catalog->Get<Sprite>(asset->entranceBgSmall);
    // Pixels become units of the layout: a picture 300 high with 200 pixels per unit takes up 150.
    EXPECT_LE(picture.area.height * 100 / picture.pixelsPerUnit, tile) << asset->entranceBgSmall;
  }
}

// Stands in for the chat. A test sets unread to let messages wait and reads opened to see whether
// the button was used.
struct Chat : IChat, Scoped {
  void Open() override { ++opened; }
  Stream<int> TotalUnhandledDataCount() const override { return unread.Values(); }
  int opened = 0;
  Property<int> unread;
};

TEST_F(LobbyViewsTest, TheChatIsThereWhenThereIsOne) {
  // Has to be set before Open, which builds the game with it. A binding that gives null means that
  // there is no chat, and then its button is missing as well.
  installMore = [](Container& game) { game.BindFrom<IChat>([](Container&) { return nullptr; }); };
  Open(R"("nodes":[])");
  EXPECT_FALSE(world.FindByName("Chat"));
  installMore = [](Container& game) { game.Bind<Chat>().As<IChat>(); };
  Open(R"("nodes":[])");
  auto& chat = Get<Chat>();
  chat.unread.Set(3);
  EXPECT_TRUE(Shows("3"));
  // At zero the number goes away; no "0" is left on the button.
  chat.unread.Set(0);
  EXPECT_FALSE(Shows("3"));
  Tap("Chat");
  EXPECT_EQ(chat.opened, 1);
}

}  // namespace
}  // namespace tidewheel::shell
