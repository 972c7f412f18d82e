/*
 * Checks how the lobby lays out the server's list of nodes and keeps it up to date: in scrolling
 * lists, pages and grids, on a standing screen, and after a visit to a game. Each test opens a
 * lobby from such a list, changes it with server events or a turn of the screen, and compares what
 * then lies there. Nodes reads the order from the positions on the screen, so it tests the layout
 * and not just the list. The chat's entrance is tested with a small chat that counts how often it
 * is opened.
 */
#include "core/screen_manager.h"
#include "engine/lists/paged_area.h"
#include "engine/lists/recycling_list.h"
#include "shell/lobby/lobby_chat_entrance.h"
#include "shell/lobby/node_view.h"
#include "tests/shell/lobby/game.h"

namespace tidewheel::shell {
namespace {

// There is no game "unknown" here, so a node of that name must get no tile.
constexpr const char* games =
    R"("games":[{"name":"sample"},{"name":"lantern_night"},{"name":"candy_train"},{"name":"clover_hill"},
        {"name":"moon_rabbit"}])";

class LobbyViewsTest : public LobbyTest {
 protected:
  // The nodes below an object, in the order in which they lie there.
  std::string Nodes(std::string_view name) {
    std::vector<std::pair<float, std::string>> places;
    for (NodeView* view : Find(name).GetAllInChildren<NodeView>()) {
      Object& object = view->GetObject();
      Vector3 at = object.Position();
      // Sorts by rows from the top and within a row from the left: (2, 1) gives -98 and (1, -1)
      // gives 101, so the upper one comes first. This holds as long as a row is narrower than 100
      // times the step between rows.
      std::pair place(at.x - 100 * at.y, object.Name());
      // The container may be a node as well and is left out; the same name at the same place
      // counts once.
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
    // The node "far" belongs to another parent: it is not seen here, but takes up a place in the
    // server's list.
    Open(fmt::format(
        R"("nodes":[{{"name":"{}","type":"{}","parent":"root"}},{},{{"name":"far","parent":"x"}},{}],{})",
        c.container, c.type, node("sample"), node("lantern_night"), games));
    EXPECT_EQ(Nodes(c.container), "sample lantern_night ");
    // The index counts in that whole list: the container is 0, "sample" 1, "far" 2 and
    // "lantern_night" 3. So the new node comes right before "lantern_night", though it is only the
    // second in the container.
    Run(R"({"type":"insert_lobby_node","index":3,"node":)" + node("candy_train") + "}");
    Run(R"({"type":"add_lobby_node","node":)" + node("clover_hill") + "}");
    Run(R"({"type":"add_lobby_node","node":)" + node("unknown") + "}");
    loop.Advance(0.1);
    EXPECT_EQ(Nodes(c.container), "sample candy_train lantern_night clover_hill ");
    Run(R"({"type":"remove_lobby_node","name":"lantern_night"})");
    loop.Advance(0.1);
    EXPECT_EQ(Nodes(c.container), "sample candy_train clover_hill ");
  }
}

TEST_F(LobbyViewsTest, ABannerTurnsItsPages) {
  Open(R"("nodes":[{"name":"page_container","type":"default","parent":"root"},
      {"name":"banner_welcome","type":"default","parent":"page_container"},
      {"name":"banner_jackpots","type":"default","parent":"page_container"}])");
  auto& pages = *Find("page_container").GetInChildren<PagedArea>();
  EXPECT_EQ(pages.PageCount(), 2);
  std::string seen;
  for (int i = 0; i < 3; ++i) {
    // Long enough for one turn of the page but not for two.
    loop.Advance(10.5);
    seen += std::to_string(pages.Page());
  }
  Run(R"({"type":"add_lobby_node","node":{"name":"banner_friends","type":"default","parent":"page_container"}})");
  for (int i = 0; i < 4; ++i) {
    loop.Advance(10.5);
    seen += std::to_string(pages.Page());
  }
  // Pages go to and fro instead of starting over: 1, 0, 1 with two of them. The third comes while
  // page 1 is showing, and then it goes on with 2, 1, 0, 1.
  EXPECT_EQ(seen, "1012101");
}

TEST_F(LobbyViewsTest, TheLobbyIsAsThePlayerLeftIt) {
  Open(std::string(R"("nodes":[{"name":"loop_scroll_container","type":"default","parent":"root"},
      {"name":"sample","type":"game_entrance","parent":"loop_scroll_container"},
      {"name":"lantern_night","type":"game_entrance","parent":"loop_scroll_container"},
      {"name":"candy_train","type":"game_entrance","parent":"loop_scroll_container"},
      {"name":"clover_hill","type":"game_entrance","parent":"loop_scroll_container"},
      {"name":"moon_rabbit","type":"game_entrance","parent":"loop_scroll_container"}],)") +
       games);
  Find("loop_scroll_container").Get<RecyclingList>()->SetFraction(0.75f);
  Tap("VipHall");
  ASSERT_TRUE(Comes([&] { return Shows("VIP 2"); }));

  Run(R"({"type":"load_scene","scene":"sample"})");
  ASSERT_TRUE(Comes("Game"));
  // The window does not follow into the game; the lobby has to open it again on the way back.
  EXPECT_FALSE(world.FindByName("VipLobbyWindow"));
  Run(R"({"type":"load_scene","scene":"Lobby"})");
  ASSERT_TRUE(Comes([&] { return Shows("VIP 2"); }));
  loop.Advance(1);
  // Looked up afresh, since the lobby was left and loaded again in between.
  EXPECT_FLOAT_EQ(Find("loop_scroll_container").Get<RecyclingList>()->Fraction(), 0.75f);

  Tap("Close");
  // Coming back once more shows that a window which the player has closed stays closed.
  Run(R"({"type":"load_scene","scene":"Lobby"})");
  loop.Advance(2);
  EXPECT_FALSE(world.FindByName("VipLobbyWindow"));
}

// On a standing screen all games lie in two columns, whatever they lie in otherwise.
TEST_F(LobbyViewsTest, AStandingScreenShowsAllGames) {
  Open(std::string(R"("nodes":[{"name":"loop_scroll_container","type":"default","parent":"root"},
      {"name":"sample","type":"game_entrance","parent":"loop_scroll_container"},
      {"name":"sweet_valley","type":"game_entrance_group","parent":"loop_scroll_container"},
      {"name":"grid","type":"grid_container","parent":"loop_scroll_container"},
      {"name":"moon_rabbit","type":"game_entrance_small","parent":"grid"},
      {"name":"unknown","type":"game_entrance_small","parent":"grid"}],)") +
       games);
  core::Utils::ScreenManager().SetOrientation(false, true);
  loop.Advance(0.1);
  EXPECT_FALSE(world.FindByName("loop_scroll_container"));
  // The group gives way to its games, "candy_train" and "clover_hill", and the grid to its tile.
  // "lantern_night" has a game but no node and "unknown" a node but no game, so neither is there.
  EXPECT_EQ(Nodes("Portrait"), "sample candy_train clover_hill moon_rabbit ");
  core::Utils::ScreenManager().SetOrientation(true, false);
  loop.Advance(0.1);
  EXPECT_TRUE(world.FindByName("loop_scroll_container"));
  EXPECT_FALSE(world.FindByName("Portrait"));
}

struct Chat : IChat, Scoped {
  void Open() override { ++opened; }
  // What a test sets in the property below reaches the entrance through this stream.
  Stream<int> TotalUnhandledDataCount() const override { return unread.Values(); }
  int opened = 0;
  Property<int> unread;
};

TEST_F(LobbyViewsTest, TheChatIsThereWhenThereIsOne) {
  Open(R"("nodes":[])");
  EXPECT_FALSE(world.FindByName("Chat"));
  // Takes effect with the next Open, so one test sees the lobby first without a chat and then with
  // one.
  installMore = [](Container& game) {
    InstallAll(game);
    game.Bind<Chat>().As<IChat>();
  };
  Open(R"("nodes":[])");
  auto& chat = Get<Chat>();
  chat.unread.Set(3);
  EXPECT_TRUE(Shows("3"));
  chat.unread.Set(0);
  // With nothing unread the number goes away.
  EXPECT_FALSE(Shows("3"));
  Tap("Chat");
  EXPECT_EQ(chat.opened, 1);
}

}  // namespace
}  // namespace tidewheel::shell
