#pragma once

#include "server/server.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "slots/room/room.h"
#include "tests/whole_game.h"

namespace tidewheel::slots {

// The player in the sample room. Its seats 0 to 4 have the ids 41100 to 41104, and the fourth is at (1.7, 0).
class CampTest : public WholeGameTest {
 protected:
  // The level's own zone has no guests.
  void EnterCamp(const std::string& player = "{}") {
    SignIn();
    if (player != "{}") {
      Server().Script(Json::Object({{"kept", "player"}, {"set", Json::Parse(player)}}));
      SignIn();
    }
    Enter("firefly_camp");
    ASSERT_TRUE(Comes("Camper"));
  }
  Room& TheRoom() { return *World::Get().ActiveScene().FindFirst<Room>(); }
  // The fields of the last such action; none when there was none.
  Json Performed(const std::string& action) {
    Json last;
    for (const server::Call& call : Server().Received("perform")) {
      if (call.fields["perform"] == Json(action)) last = call.fields;
    }
    return last;
  }
  void SitDown() {
    Tap("Seat3/Sit/Button");
    ASSERT_TRUE(Comes("Seat3/Place/Camper"));
    Pass(1.1);
  }
};

}  // namespace tidewheel::slots
