#pragma once

#include "account/current_user.h"
#include "account/store_windows.h"
#include "shell/dialog_window.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// The bets that the player can choose from, and whether he may play the one that he has chosen. The server
// sends them with "initialize_bet" when he enters the game.
class BetManager : public IInitializable, public Scoped {
 public:
  BetManager(net::EventHandleMethodMap& events, account::CurrentUser& user, GameDataSource& game,
             shell::DialogWindow::Factory& dialogs, account::IStoreWindows* store,
             const shell::GameInfo& info);
  void Initialize() override;

  net::CurrencyType BetType() const { return _betType; }
  int64_t Bet() const { return _game.Bet(); }  // that is in force
  Stream<int64_t> BetObservable() const { return _game.BetObservable(); }
  int64_t MaxBet() const { return _user.LevelExp.MaxBet(); }

  // Steps through the bets: false, and nothing changes, where that isn't allowed.
  bool IncreaseBet();
  bool DecreaseBet();
  bool SetMaxBet();
  const ReadOnlyProperty<bool>& CanIncrease() const { return _canIncrease; }
  const ReadOnlyProperty<bool>& CanDecrease() const { return _canDecrease; }
  Stream<bool> CanControlBet() const;  // not while a bet runs

  const ReadOnlyProperty<bool>& IsValidBet() const { return _isValidBet; }
  // Takes the bet from the player's balance.
  void OnStartBet();
  // Tells him why he can't play it.
  void OnStartBetFailed();

 private:
  account::CurrentUser& _user;
  GameDataSource& _game;
  net::CurrencyType _betType;
  Property<bool> _isValidBet, _canDecrease, _canIncrease;
};

}  // namespace tidewheel::slots
