#pragma once

#include "engine/inject/injected.h"
#include "shell/lobby/nodes/lobby_node_manager.h"

namespace tidewheel::shell {

// Says so while the lobby has no game that can be shown.
class LobbyEmptyView : public Component {
 private:
  void Started() override {
    _manager->ObserveGames()
        .Subscribe(*this, [this](const auto& games) { hint->SetActive(games.empty()); })
        .EndWith(*this);
  }

  Ref<Object> hint;
  Injected<LobbyNodeManager> _manager;

  BOOST_DESCRIBE_CLASS(LobbyEmptyView, (Component), (), (), (hint, _manager))
};

}  // namespace tidewheel::shell
