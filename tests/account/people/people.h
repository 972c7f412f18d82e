#pragma once

#include "account/people/user_profile_entrance.h"
#include "tests/shell/lobby/game.h"

namespace tidewheel::account {

// The game in its lobby, with the sample server's players about.
class PeopleTest : public shell::LobbyTest {
 protected:
  void Begin() { Open(R"("nodes":[])"); }

  // Somebody's picture in the upper part of the screen.
  UserProfileEntrance& AddAvatar() {
    Object& avatar = world.Copy(*catalog->GetTemplate("account/people/avatar"), &Find("TopBar"));
    avatar.SetName("Somebody");
    return *avatar.Get<UserProfileEntrance>();
  }
  // Whether the player has to wait for the server.
  bool IsBusy() { return Get<net::SystemStatus>().IsBusy().First().Value(); }
  // Such as "GET users/42 {}".
  std::vector<std::string> Calls(std::string_view on) {
    std::vector<std::string> calls;
    for (const server::Call& call : server->Received(on)) {
      calls.push_back(call.method + " " + call.path + " " + call.fields.Write());
    }
    return calls;
  }
};

}  // namespace tidewheel::account
