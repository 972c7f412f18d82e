#pragma once

#include "tests/shell/lobby/game.h"

namespace tidewheel::account {

// The game from its first screen on.
class SignInTest : public shell::LobbyTest {
 protected:
  explicit SignInTest(std::string firstScene = "shell/login") : LobbyTest(std::move(firstScene)) {
    platform.BindValue(shell::AppInfo{"1.2.3", "abc"});
    preferences.SetText("__ImportantUpdateAccept_1.2.3", "true");
  }

  // What the server answers to the next call for its list of servers, or for a login. `body` is JSON.
  void AnswerSession(const std::string& body, int status = 200) {
    server->Add({.on = "session", .answer = status, .body = Json::Parse(body)});
  }
  void AnswerServers(const std::string& servers) { AnswerSession("{\"servers\":" + servers + "}"); }
  void PassServers() { server->Add({.on = "session", .delay = 0}); }  // as it is

  void TapScreen() { Tap(Vector2(300, 5)); }  // where there is nothing else to tap

  std::string TextOf(std::string_view object) {
    Object* found = world.FindByName(object);
    return found ? found->Get<Text>()->GetText() : "";
  }
  bool IsInLobby() { return world.FindByName("Lobby") && !world.FindByName("Login"); }

  // How he signs in, as it is kept; with an empty proof, that can't be read.
  void Remember(const std::string& type, const char* secret, const std::string& proof) {
    preferences.SetText(server->Url() + "__last_user_type", type);
    preferences.SetText(server->Url() + "account_email", "a@b.c");
    secrets.SetAsync(server->Url() + secret, proof).Forget();
  }

  const Folder data{folder.PathOf("data/data")};

  // What the client has sent in its latest login, or sign-up.
  Json Sent(std::string_view path = "session") { return server->Received(path).back().fields; }
};

}  // namespace tidewheel::account
