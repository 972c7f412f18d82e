#pragma once

#include "engine/controls/button.h"
#include "engine/controls/touch/second_tap.h"
#include "engine/ui/graphics/alpha_group.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/lobby/games/download_view.h"
#include "shell/lobby/games/vip_lock_view.h"
#include "shell/lobby/nodes/lobby_node_manager.h"
#include "shell/lobby/nodes/node_view.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::shell {

// The tile of a game in the lobby. By the server's time a game is first announced, then open to subscribers
// and those who pay, then to all, and at last to those of some level. The tile says so, and what a tap does
// follows from it. Whatever stage it is in, the game may be locked for VIP players, and have to be
// downloaded.
class GameEntranceView : public NodeView, public IPointerRecords {
 public:
  void SetName(const std::string& name) override;

  // For the buttons on its hints.
  void OnClick_Subscribe();
  void OnClick_UnlockSubscribe();
  void OnClick_UnlockLevel();

 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  // A hint comes under the finger with its price: it makes another record of the tile.
  int RecordAt(const Object&) const override { return _hints; }

  enum class Stage { ComingSoon, Preview, Public, Normal };
  Stage CurrentStage() const;
  void UpdateStage();
  // Open to the player, or closed with a hint that says what opens it.
  void SetOpen(bool isOpen, const Ref<AlphaGroup>& hint);
  // The next stage begins when it ends.
  void ShowCountDown(const Ref<Text>& text, int64_t endTime);
  void Click();
  Task<> ShowComingSoonAsync();

  Ref<Button> entrance;
  Ref<Object> comingSoon, subscribeIcon, levelIcon, lockIcon, countdown;
  Ref<Text> comingSoonText, levelText, countdownText, subscribeGemCost, levelGemCost;
  Ref<AlphaGroup> subscribeBubble, levelBubble;
  Ref<Text> levelHint;          // on its bubble
  Ref<Object> subscribeButton;  // on the other one; hidden without a store
  Ref<DownloadView> downloadView;
  Ref<VipLockView> vipLockView;
  SceneEvent<std::string> clickWhenAvailable;  // with the name of the game

  Injected<GameInfoDataSource> _games;
  Injected<GameEntranceManager> _manager;
  Injected<LobbyNodeManager> _nodes;
  Injected<GameObjectFactory> _factory;
  Injected<DialogWindow::Factory> _dialogs;
  Injected<IPlayer> _player;
  InjectedIfBound<ISubscriptions> _store;

  std::shared_ptr<const LobbyGameInfo> _game;
  Ref<AlphaGroup> _hint;  // what a tap shows while the game is closed
  int _hints = 0;         // so many times it has done so
  Subscription _changes, _hinting;
  Subscriptions _stage;

  BOOST_DESCRIBE_CLASS(GameEntranceView, (NodeView),
                       (OnClick_Subscribe, OnClick_UnlockSubscribe, OnClick_UnlockLevel), (),
                       (entrance, comingSoon, subscribeIcon, levelIcon, lockIcon, countdown, comingSoonText,
                        levelText, countdownText, subscribeGemCost, levelGemCost, subscribeBubble,
                        levelBubble, levelHint, subscribeButton, downloadView, vipLockView,
                        clickWhenAvailable, _games, _manager, _nodes, _factory, _dialogs, _player, _store))
};

}  // namespace tidewheel::shell
