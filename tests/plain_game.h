#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/object/context.h"
#include "engine/object/object.h"
#include "net/session/game_sync_service.h"
#include "shell/bridges/install_bridges.h"
#include "shell/scenes/game_leave_manager.h"

namespace tidewheel::shell {

// The least that a game is: a session, its pay table, and the way out. For tests of what all games have.
class PlainGame : public Component, public Installer {
 public:
  // As an object of a scene.
  static constexpr const char* object = R"({
    "name": "Game", "Canvas": {"referenceSize": [720, 720]}, "shell.PlainGame": {"leave": "Leave"},
    "children": [{"template": "shell/button", "name": "Leave", "core.TapWithSound": {}},
                 {"template": "shell/pay_table", "at": [0, 200]}]})";
  // A whole scene: the game, and behind it these objects, each after a comma.
  static std::string SceneWith(const std::string& more = "") {
    return std::string(R"({"children": [)") + object + more + "]}";
  }

  void Install(Container& scene) override {
    InstallGameSession(scene);
    InstallGameWebPages(scene);
  }

 private:
  void Created() override {
    leave->Clicked().Subscribe([this] { _session->Leave(); }).EndWith(*this);
  }

  Ref<Button> leave;
  Injected<net::GameSyncService> _session;

  BOOST_DESCRIBE_CLASS(PlainGame, (Component), (), (), (leave, _session))
};

}  // namespace tidewheel::shell
