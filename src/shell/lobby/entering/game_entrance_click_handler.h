#pragma once

#include "engine/inject/injected.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::shell {

// Opens the window by which a game is entered: that of its levels, or of its rooms. A game with an entrance
// of its own, which leads straight in, has none. It closes when the game's preview and public time have
// ended, if that is locked for the player then.
class GameEntranceClickHandler : public Component {
 public:
  void OnClick(const std::string& game);

 private:
  std::string RoomListOf(const std::string& game) const;

  Injected<Catalog> _catalog;
  Injected<ResourceDataSource> _names;
  Injected<GameInfoDataSource> _games;
  Injected<GameObjectFactory> _factory;
  Injected<GameEntranceManager> _entrance;

  BOOST_DESCRIBE_CLASS(GameEntranceClickHandler, (Component), (OnClick), (),
                       (_catalog, _names, _games, _factory, _entrance))
};

}  // namespace tidewheel::shell
