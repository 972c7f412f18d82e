#pragma once

#include "account/money/current_user_balance.h"
#include "engine/inject/injected.h"
#include "engine/object/component.h"
#include "fishing/game/game_events.h"
#include "net/session/game_sync_service.h"
#include "shell/lobby/games/game_info.h"
#include "slots/framework/game_recording.h"

namespace tidewheel::fishing {

// Ties the game to the app. Seat 0's score is the player's balance in bet units; each shot and each win
// changes that and is confirmed to the server, which sets the unit and the odds; and each change of scene is
// filmed.
class FishingGameController : public Component {
 private:
  struct Win {
    int64_t bet = 0, amount = 0;
  };

  void Created() override;
  void ListenToServer();
  void ListenToGame();

  void SetPayRate(const Json& event);
  void ApplyPayRate() const;
  void SetBetUnit(const Json& event);
  static void KeepShotPrice(int64_t unit);
  static void SetBoost(const Json& event);

  void TakeScoreFromBalance() const;
  void Handle_PlayerGainScoreFromFish(Player& seat, int64_t score, const Bullet& bullet);
  void Confirm(const char* event, int64_t amount);
  Task<> RenderBlastMachineAsync(Ref<Object> seat, int boxes);

  void Handle_FishPrelude_Start();
  void Handle_FishPrelude_End();

  Ref<Object> Prefab_AniScoreMax;  // over the seat, when coins have become boxes
  Injected<net::EventHandleMethodMap> _eventMap;
  Injected<account::CurrentUserBalance> _balance;
  Injected<shell::GameInfo> _gameInfo;
  Injected<net::GameSyncService> _gameSyncService;
  InjectedIfBound<slots::IGameRecording> _recording;

  int _confirmId = 0;
  std::optional<GameDifficult> _payRate;
  std::optional<Win> _bestWin;  // while a change of scene is filmed
  Ref<Object> _boxSign;

  BOOST_DESCRIBE_CLASS(FishingGameController, (Component), (), (),
                       (Prefab_AniScoreMax, _eventMap, _balance, _gameInfo, _gameSyncService, _recording))
};

}  // namespace tidewheel::fishing
