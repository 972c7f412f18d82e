#include <gtest/gtest.h>

#include "tests/app/game.h"
#include "tests/play/running_server.h"

namespace tidewheel::play {
namespace {

// A game on the real clock, in the room that has no guests.
class Camper : public app::Game {
 public:
  explicit Camper(const std::string& server)
      : Game({"--server", server, "--scene", "shell/login", "--size", "180x320"}) {
    for (const char* way : {"ImportantUpdate/Panel/Close", "Content/firefly_camp"}) Tap(Path(way));
    Tap(Json::Object({{"path", "Enter"}, {"index", 2}}));
    EXPECT_TRUE(Sees("Camper"));
  }

  static Json Path(const std::string& path) { return Json::Object({{"path", path}}); }
  bool Sees(const std::string& path, bool isGone = false) {
    return Do(Json::Object({{"do", "wait"}, {"for", Path(path)}, {"gone", isGone}, {"seconds", 60}})
                  .Write())["ok"] == true;
  }
  // As soon as it is there, and nothing lies over it.
  void Tap(const Json& on) {
    for (int tries = 0; tries < 200; ++tries) {
      if (Do(Json::Object({{"do", "tap"}, {"on", on}}).Write())["ok"] == true) return;
      Do(R"({"do":"advance","seconds":0.2})");
    }
    ADD_FAILURE() << "can't tap " << on;
  }
};

// The server's clock is put forward, unless REAL_WAIT is set.
TEST(Room, TwoPlayersSeeEachOtherUntilOneIsKilled) {
  RunningServer server("content/server");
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
  if (!std::getenv("REAL_WAIT")) server.Do(Json::Object({{"time", std::time(nullptr) + 31}}).Write());
  EXPECT_TRUE(one.Sees("Seat1/Place/Camper", true));
  EXPECT_TRUE(one.Sees("Seat1/Sit/Button"));
}

}  // namespace
}  // namespace tidewheel::play
