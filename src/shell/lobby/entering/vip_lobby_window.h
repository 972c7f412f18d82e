#pragma once

#include "core/screen/orientation.h"
#include "engine/controls/button.h"
#include "engine/lists/recycling_list.h"
#include "shell/competition_status_view.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/lobby/games/download_view.h"
#include "shell/lobby/games/vip_lock_view.h"
#include "shell/lobby/nodes/node_view.h"
#include "shell/resources/game_object_factory.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::shell {

// A game in the VIP hall, which is played at one level there.
class VipLobbyGameEntrance : public Component {
 public:
  void SetData(std::shared_ptr<const VipGameInfo> game);

 private:
  void Created() override;

  Ref<Button> entrance;
  Ref<NodeView> gameMachineView;
  Ref<VipLockView> vipLockView;
  Ref<DownloadView> downloadView;
  Ref<Text> minBet;
  Ref<Object> coinIcon, gemIcon, chipIcon;  // what it is played for
  Ref<CompetitionStatusView> competition;
  Injected<GameEntranceManager> _manager;
  std::shared_ptr<const VipGameInfo> _game;
  Subscription _pending;

  BOOST_DESCRIBE_CLASS(VipLobbyGameEntrance, (Component), (), (),
                       (entrance, gameMachineView, vipLockView, downloadView, minBet, coinIcon, gemIcon,
                        chipIcon, competition, _manager))
};

// The hall with the games for VIP players, and the way to their tournament.
class VipLobbyWindow : public core::OrientationFollower, public IListSource {
 public:
  static constexpr const char* prefab = "lobby/vip_lobby";

  int GetNumberOfCells(RecyclingList&) override;
  float GetCellViewSize(RecyclingList& list, int index) override;
  Object& GetCellView(RecyclingList& list, int index) override;

 private:
  void Started() override;
  void Disabled() override;
  void Adjust(bool isLandscape) override;
  void NotePlace();
  void Show(const VipLobbyData& hall);
  const Object& TemplateOf(int index) const;

  Ref<RecyclingList> lying, standing;  // each for its screen
  Ref<Object> gameEntrancePrefab;
  Ref<Object> competitionEntrancePrefab;  // the way to the tournament
  Ref<widgets::ListStatus> status;
  Injected<GameInfoDataSource> _games;
  Injected<GameAssetProvider> _assets;
  Injected<ISceneLoader> _scenes;
  InjectedIfBound<ITournaments> _tournaments;
  core::Asked<VipLobbyData> _hall{[this] { return _games->RequestVipLobbyDataAsync(); }};
  std::vector<std::shared_ptr<const VipGameInfo>> _entries;  // none for the tournament
  Ref<RecyclingList> _scroller;                              // that shows

  BOOST_DESCRIBE_CLASS(VipLobbyWindow, (core::OrientationFollower), (), (),
                       (lying, standing, gameEntrancePrefab, competitionEntrancePrefab, status, _games,
                        _assets, _scenes, _tournaments))
};

// Opens the hall; by itself, when the player had it open before he went into a game.
class VipLobbyEntrance : public Component {
 public:
  void Open();

 private:
  void Started() override;

  Injected<GameInfoDataSource> _games;
  Injected<GameObjectFactory> _factory;

  BOOST_DESCRIBE_CLASS(VipLobbyEntrance, (Component), (Open), (), (_games, _factory))
};

}  // namespace tidewheel::shell
