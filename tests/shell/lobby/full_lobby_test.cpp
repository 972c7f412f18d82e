/*
 * Fills up the lobby's grids and checks that dragging brings each game into view and that turning
 * the screen does not lose the place. The fixture's constructor counts the games of each grid and
 * writes copies as content, which has to be there before a test signs in. It also gathers the
 * titles of all these games; the tests strike titles from a copy of that set, going by what
 * IsInView measures on the screen.
 */
#include <map>
#include <set>

#include "engine/platform/folder.h"
#include "tests/tour.h"
#include "tests/whole_game.h"

// The lobby with a game in each of its places: those that no game has taken yet get copies of one.
namespace tidewheel::shell {
namespace {

Json ReadContent(const std::string& file) { return Json::Parse(Folder("content").Read(file).value()); }

class FullLobbyTest : public WholeGameTest {
 protected:
  FullLobbyTest() {
    std::map<std::string, int> tiles;  // of each grid
    for (auto [name, game] : HouseGames().Members()) {
      // The first test demands to see each title in the set, so baccarat stays out when it names
      // no node.
      if (game["node"].IsNone() && name == std::string_view("baccarat")) continue;
      titles.insert(TitleOf(name));
      ++tiles[game["node"]["parent"].Text()];
    }
    for (Json grid : ReadContent("server/lobby.json")) {
      if (grid["type"] != Json("grid_container")) continue;
      // Fills the grid up to a multiple of four, and an empty one up to four. With 5 games in a
      // grid of order 300 the copies get the orders 306, 307 and 308. The order also makes the
      // name, so two grids must not arrive at the same one.
      int& taken = tiles[grid["name"].Text()];
      while (taken == 0 || taken % 4 != 0) Add(grid["order"].Integer() + ++taken, grid["name"].Text());
    }
  }
  void Add(int64_t order, const std::string& grid) {
    const std::string name = fmt::format("copy_{}", order), title = fmt::format("Copy {}", order);
    const Json rules = ReadContent("server/games/lantern_night.json"),
               look = ReadContent("games/lantern_night/game.json");
    rules.RemoveMember("vip");
    rules.Set("order", order);
    rules.Set("node", Json::Object({{"type", "game_entrance_small"}, {"parent", grid}}));
    rules["info"].Set("id", name);
    // Gives each level a zone of its own: order 306 and level "1" make "903061".
    for (Json level : rules["info"]["game_levels"])
      level.Set("game_zone_id", fmt::format("{}{}", 90'000 + order, level["id"].Text()));
    look["title"].Set("En", title);
    WriteContent("server/games/" + name + ".json", rules.Write());
    WriteContent("games/" + name + "/game.json", look.Write());
    WriteContent("games/" + name + "/main.scene.json",
                 ReadContent("games/lantern_night/main.scene.json").Write());
    titles.insert(title);
  }

  // Whether its whole tile is, between the bars.
  bool IsInView(const std::string& title) {
    const Json name = Json::Object({{"text", title}});
    if (!Find(name.Write())) return false;
    // The rectangle is left, top, width and height, with y growing downwards.
    const Json rect = Do(Json::Object({{"do", "tree"}, {"under", name}}).Write())["objects"][0]["rect"];
    const double right = rect[0].Real() + rect[2].Real(), bottom = rect[1].Real() + rect[3].Real();
    return rect[0].Real() >= 0 && right <= width && rect[1].Real() >= 88 && bottom <= height - 80;
  }
  void Drag(bool isStanding) {
    Do(isStanding
           ? R"({"do":"drag","on":{"path":"Portrait"},"from":[360,1140],"to":[360,320],"hold":0.5})"
           : R"({"do":"drag","on":{"path":"loop_scroll_container"},"from":[1150,400],"to":[130,400],"hold":0.5})");
    Pass(0.5);
  }

  std::set<std::string> titles;
};

TEST_F(FullLobbyTest, EachGameIsFoundWithinAFewDrags) {
  for (bool isStanding : {false, true}) {
    if (isStanding) std::swap(width, height);
    SignIn();
    std::set<std::string> unseen = titles;
    // With 40 titles this allows 5 drags standing and 6 lying (40 / 6.5 is 6.15), after a first
    // look without any.
    const double most = titles.size() / (isStanding ? 8 : 6.5);  // so many come into view with each
    for (int drags = 0; !unseen.empty() && drags <= most; ++drags) {
      if (drags > 0) Drag(isStanding);
      std::erase_if(unseen, [&](const std::string& title) { return IsInView(title); });
    }
    EXPECT_THAT(unseen, testing::IsEmpty());
  }
}

TEST_F(FullLobbyTest, ATurnOfTheScreenKeepsTheGameInView) {
  SignIn();
  for (int i = 0; i < 3; ++i) Drag(false);
  // This set only shrinks: a game that leaves the view at one turn does not count again when it
  // comes back, so at least one has to stay through all twenty.
  std::set<std::string> kept = titles;
  std::erase_if(kept, [&](const std::string& title) { return !IsInView(title); });
  for (int turn = 1; turn <= 20; ++turn) {
    // IsInView measures against these, so they have to change together with the phone.
    std::swap(width, height);
    Do(fmt::format(R"({{"do":"phone","set":"screen","to":"{}"}})", turn % 2 ? "standing" : "lying"));
    Pass(1);
    std::erase_if(kept, [&](const std::string& title) { return !IsInView(title); });
    ASSERT_FALSE(kept.empty()) << "after turn " << turn;
  }
}

}  // namespace
}  // namespace tidewheel::shell
