#pragma once

#include "account/current_user.h"
#include "account/store_windows.h"
#include "shell/dialogs/dialog_window.h"
#include "slots/framework/bets/bet_ladder.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// The bets that the player can choose from, and whether he may play the one that he has chosen. The server
// sends them with "initialize_bet" when he enters the game.
class BetManager : public IInitializable, public account::ICurrentUserBalanceListener, public Scoped {
 public:
  BetManager(net::EventHandleMethodMap& events, account::CurrentUser& user, GameDataSource& game,
             shell::DialogWindow::Factory& dialogs, account::IStoreWindows* store,
             const shell::GameInfo& info)
      : _events(events),
        _user(user),
        _game(game),
        _dialogs(dialogs),
        _store(store),
        _betType(info.BetType()) {}
  void Initialize() override;

  net::CurrencyType BetType() const { return _betType; }
  int64_t Bet() const { return _game.Bet(); }  // that is in force
  Stream<int64_t> BetObservable() const { return _game.BetObservable(); }

  // Step through the bets: false, and nothing changes, where that isn't allowed.
  bool IncreaseBet();
  bool DecreaseBet();
  bool SetMaxBet();
  const ReadOnlyProperty<bool>& CanIncrease() const { return _canIncrease; }
  const ReadOnlyProperty<bool>& CanDecrease() const { return _canDecrease; }
  // Not while one is played.
  Stream<bool> CanControlBet() const {
    return _game.IsBetting().Values().Map([](bool isBetting) { return !isBetting; });
  }

  const ReadOnlyProperty<bool>& IsValidBet() const { return _isValidBet; }
  // Waits until he has it, and tells him if he lacks some of it.
  Task<> AffordAsync();
  // Takes the bet from the player's balance.
  void OnStartBet() {
    _paid = _user.Balance.Charge(net::BalanceData::From(_betType, Bet()), _game.NextBooking());
  }
  // What it was taken for is played.
  void OnPlayed() { _paid = {}; }
  // Gives him back what was taken for nothing.
  void GiveBack() { _user.Balance.Refund(_paid); }
  // Tells him why he can't play it.
  void OnStartBetFailed();

 private:
  struct Data {
    std::vector<int64_t> bets;
    int bet_index = 0;
    float limit_percent = 0;

    BOOST_DESCRIBE_CLASS(Data, (), (bets, bet_index, limit_percent), (), ())
  };
  void OnInitialize(const Data& data);
  void SetBetIndex(int index);
  void UpdateCanIncreaseBet();
  int64_t CoinMaxBet() const { return _user.LevelExp.MaxBet(); }

  enum class Validity { Unknown, Valid, NotEnough, OverLimit, OverMaximum };
  Validity Check(int64_t balance, int64_t bet, int64_t maxBet) const;
  void TellMaximum() const;

  // The bet is too large a part of what he has.
  void OnNotEnoughCoin_HasBox() override;
  void OnNotEnoughCoin_NoBox() override;
  void OnNotEnoughGem() override;
  void OnNotEnoughBox() override;
  void OnNotEnoughChip() override;
  void TellLimit(const char* ok, void (*open)(account::IStoreWindows& store));

  net::EventHandleMethodMap& _events;
  account::CurrentUser& _user;
  GameDataSource& _game;
  shell::DialogWindow::Factory& _dialogs;
  account::IStoreWindows* _store;
  net::CurrencyType _betType;

  BetLadder _ladder{{10'000, 20'000, 50'000}};
  float _limitPercent = 0;
  int64_t _maxBet = 0;
  Validity _validity = Validity::Unknown;
  account::Purse::Entry _paid;
  Property<bool> _isValidBet, _canDecrease, _canIncrease;
  Subscriptions _watching;
};

}  // namespace tidewheel::slots
