#pragma once

#include "ranks/clubs/game_rank_views.h"
#include "shell/lobby/entering/initialize_game_data.h"
#include "shell/lobby/games/game_info_data_source.h"

// The ways to the ranking of one game.
namespace tidewheel::ranks {

// On a game's tile: the prize of its recommended level, and the club that holds that with its players, or
// else the first players. The button shows once there is such a level, unless the game is only announced.
class RankEntranceNodeView : public shell::NodeView {
 public:
  void SetName(const std::string& name) override;

 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Show(const ClubRankInfo& level);

  Ref<Button> entrance;
  Ref<club::ClubCrestView> crest;
  Ref<Object> cup;  // in its place, while no club holds the level
  Ref<RankAvatarsView> players;
  Ref<Text> prize;
  Injected<ClubSimplifiedRankManager> _manager;
  Injected<shell::GameObjectFactory> _objects;
  Injected<shell::GameInfoDataSource> _gameInfoDataSource;
  std::string _gameName;
  Subscription _observeComingSoon, _ranks;

  BOOST_DESCRIBE_CLASS(RankEntranceNodeView, (shell::NodeView), (), (),
                       (entrance, crest, cup, players, prize, _manager, _objects, _gameInfoDataSource))
};

// In the game itself: it opens on the level that is played.
class RankEntranceInGame : public Component {
 private:
  void Started() override;

  Ref<Button> entrance;
  Injected<shell::GameObjectFactory> _objects;
  InjectedIfBound<shell::GameInfo> _gameInfo;
  InjectedIfBound<shell::GameLevelInfo> _gameLevelInfo;

  BOOST_DESCRIBE_CLASS(RankEntranceInGame, (Component), (), (),
                       (entrance, _objects, _gameInfo, _gameLevelInfo))
};

}  // namespace tidewheel::ranks
