#include <gtest/gtest.h>

#include "tests/app/game.h"
#include "tests/play/running_server.h"
#include "tests/server/house.h"

namespace tidewheel::play {
namespace {

// A game on the real clock, in the lobby.
class Visitor : public app::Game {
 public:
  explicit Visitor(const std::string& server)
      : Game({"--server", server, "--scene", "shell/login", "--size", "180x320"}) {
    Tap(Path("ImportantUpdate/Panel/Close"));
  }

  static Json Path(const std::string& path) { return Json::Object({{"path", path}}); }
  bool Sees(const std::string& path, bool isGone = false) {
    return Do(Json::Object({{"do", "wait"}, {"for", Path(path)}, {"gone", isGone}, {"seconds", 60}})
                  .Write())["ok"] == true;
  }
  // As soon as it is there, can be pressed, and nothing lies over it.
  void Tap(const Json& on) {
    const std::string look = Json::Object({{"do", "tree"}, {"under", on}}).Write(),
                      tap = Json::Object({{"do", "tap"}, {"on", on}}).Write();
    for (int tries = 0; tries < 200; ++tries) {
      if (Do(look)["objects"][size_t{0}]["enabled"] == true && Do(tap)["ok"] == true) return;
      Do(R"({"do":"advance","seconds":0.2})");
    }
    ADD_FAILURE() << "can't tap " << on;
  }
};

// In the room that has no guests.
struct Camper : Visitor {
  explicit Camper(const std::string& server) : Visitor(server) {
    Tap(Path("Content/firefly_camp"));
    Tap(Json::Object({{"path", "Enter"}, {"index", 2}}));
    EXPECT_TRUE(Sees("Camper"));
  }
};

// The server's clock is put forward, unless REAL_WAIT is set.
TEST(Room, TwoPlayersSeeEachOtherUntilOneIsKilled) {
  server::House house;
  house.ShowFirst("firefly_camp");
  RunningServer server(house.path);
  Camper one(server.url), other(server.url);
  one.Tap(Camper::Path("Seat0/Sit/Button"));
  other.Tap(Camper::Path("Seat1/Sit/Button"));
  EXPECT_TRUE(other.Sees("Seat0/Place/Camper"));
  EXPECT_TRUE(one.Sees("Seat1/Place/Camper"));
  one.Tap(Camper::Path("LeaveSeat"));
  EXPECT_TRUE(one.Sees("Seat0/Sit/Button"));
  EXPECT_TRUE(one.Sees("Seat1/Sit/Button", true));

  other.Signal(SIGKILL);
  one.Do(R"({"do":"advance","seconds":1})");
  EXPECT_TRUE(one.Sees("Seat1/Place/Camper"));
  if (!std::getenv("REAL_WAIT")) server.Do(Json::Object({{"time", RunningServer::noon + 600}}).Write());
  EXPECT_TRUE(one.Sees("Seat1/Place/Camper", true));
  EXPECT_TRUE(one.Sees("Seat1/Sit/Button"));
}

TEST(Room, AServerThatIsKilledAndStartedAgainGoesOnWithWhoWasThere) {
  server::House house;
  house.ShowFirst("firefly_camp");
  RunningServer server(house.path);
  Camper one(server.url), other(server.url);
  other.Tap(Camper::Path("Seat1/Sit/Button"));
  ASSERT_TRUE(one.Sees("Seat1/Place/Camper"));
  server.Kill();
  for (Camper* each : {&one, &other}) EXPECT_TRUE(each->Sees("Reconnecting"));
  server.Start();
  for (Camper* each : {&one, &other}) {
    EXPECT_TRUE(each->Sees("Reconnecting", true));
    EXPECT_TRUE(each->Sees("DialogWindow", true));
  }
  other.Tap(Camper::Path("LeaveSeat"));
  EXPECT_TRUE(one.Sees("Seat1/Sit/Button"));
}

TEST(Room, AtTheTableOneSqueezesAndTheOtherWatches) {
  RunningServer server("content/server");
  Visitor one(server.url), other(server.url);
  for (Visitor* each : {&one, &other}) {
    for (const char* way : {"BottomBar/More", "Baccarat"}) each->Tap(Visitor::Path(way));
  }
  one.Tap(Json::Object({{"path", "TrayChip"}, {"index", 4}}));  // more than any of the house's players bets
  one.Tap(Visitor::Path("Areas/Player"));
  ASSERT_TRUE(one.Sees("Squeezed"));
  ASSERT_TRUE(other.Sees("Watched"));
  auto isTurned = [](Visitor& visitor) {
    const Json under = Json::Object({{"path", "Paper"}, {"index", 0}});
    const Json rect =
        visitor.Do(Json::Object({{"do", "tree"}, {"under", under}}).Write())["objects"][0]["rect"];
    return rect[2].Integer() > rect[3].Integer();
  };
  one.Do(R"({"do":"advance","seconds":1.2})");
  EXPECT_FALSE(isTurned(other));
  one.Tap(Json::Object({{"path", "Squeezed/Rotate"}, {"index", 0}}));
  for (int tries = 0; tries < 30 && !isTurned(other); ++tries) other.Do(R"({"do":"advance","seconds":0.2})");
  EXPECT_TRUE(isTurned(other));
}

}  // namespace
}  // namespace tidewheel::play
