#pragma once

#include "engine/controls/button.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::shell {

// A level, and the bets that the player can make there.
class GameLevelSelectionButton : public Component {
 public:
  void SetData(const LobbyGameLevelInfo& level, CurrencyType currency, bool isLocked);
  SceneEvent<>& Clicked() { return button->Clicked(); }

 private:
  Ref<Button> button;
  Ref<Text> title, text;
  Ref<Object> lock;
  Ref<Text> lockedUntil;  // on that, the level that it takes
  Color lockedTint{0.55f, 0.55f, 0.55f};

  BOOST_DESCRIBE_CLASS(GameLevelSelectionButton, (Component), (), (),
                       (button, title, text, lock, lockedUntil, lockedTint))
};

// Lets the player choose a level of a game, and enters the game there.
class GameLevelSelectionWindow : public NodeView {
 public:
  // The levels are shown as they are now.
  void SetName(const std::string& game) override;

 private:
  Ref<Object> buttonGroup;
  Ref<Object> heading;     // shows when there are several to choose from
  Ref<Object> empty;       // shows when there are no levels
  Ref<NodeView> rankList;  // how players stand in the game; may be missing
  Ref<GameLevelSelectionButton> levelButtonPrefab;
  Injected<GameInfoDataSource> _games;
  Injected<GameEntranceManager> _manager;

  BOOST_DESCRIBE_CLASS(GameLevelSelectionWindow, (NodeView), (), (),
                       (buttonGroup, heading, empty, rankList, levelButtonPrefab, _games, _manager))
};

}  // namespace tidewheel::shell
