#pragma once

#include "account/levels/add_exp_manager.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/framework/bets/bet_manager.h"
#include "slots/framework/game_common_data_source.h"
#include "slots/framework/game_recording.h"
#include "slots/framework/offers/double_win.h"
#include "slots/framework/offers/more_play_offers.h"

namespace tidewheel::slots {

// What a bet means for the player: he pays it, gains experience, is offered more, and gets his win.
class GameListener : public IGameListener, public Scoped {
 public:
  GameListener(net::EventQueueRunner& eventRunner, account::CurrentUser& user, account::AddExpManager& addExp,
               GameCommonDataSource& common, BetManager& bet, DoubleWinManager& doubleWin,
               ReFreeManager& reFree, ReSpinManager& reSpin, GameDataSource& game,
               shell::GameLeaveManager& leave, shell::DialogWindow::Factory& dialogs,
               const net::ConfirmInfoDataSource& pending, IGameRecording* recording)
      : _eventRunner(eventRunner),
        _user(user),
        _addExp(addExp),
        _common(common),
        _bet(bet),
        _doubleWin(doubleWin),
        _reFree(reFree),
        _reSpin(reSpin),
        _game(game),
        _leave(leave),
        _dialogs(dialogs),
        _pending(pending),
        _recording(recording) {
    _game.ConfirmFaulted().Changes().Subscribe(*this, [this] { return OnConfirmFaulted(); }).EndWith(*this);
  }

  bool CanStartBet() override { return _bet.IsValidBet().Current(); }
  Task<> AffordAsync() override { return _bet.AffordAsync(); }
  void OnStartBet() override { _bet.OnStartBet(); }
  void OnStartBetFailed() override { _bet.OnStartBetFailed(); }
  void OnBetNotPlayed() override { _bet.GiveBack(); }
  void OnSpinStart() override;
  void OnStartRunSpinResultEvents() override;
  Task<> OnBetFirstSpinStopped() override;
  void OnBonusOrFreeSelected() override { Record(); }
  Task<> OnBetFinish() override;
  void OnLeave() override;
  Task<> OnNoCacheWhenSpin() override;

 private:
  Task<> AskDoubleWinAsync();
  Task<> RunDrawnAsync();
  // An offer that fails counts as declined.
  template <class T>
  Task<T> AnswerAsync(Task<T> offer);
  Task<> AddExpAsync();  // once for each result that is paid
  void BookWin(const net::Booking& booking);
  Task<> OnConfirmFaulted();
  void Record();
  Task<> StopRecordingAsync();

  net::EventQueueRunner& _eventRunner;
  account::CurrentUser& _user;
  account::AddExpManager& _addExp;
  GameCommonDataSource& _common;
  BetManager& _bet;
  DoubleWinManager& _doubleWin;
  ReFreeManager& _reFree;
  ReSpinManager& _reSpin;
  GameDataSource& _game;
  shell::GameLeaveManager& _leave;
  shell::DialogWindow::Factory& _dialogs;
  const net::ConfirmInfoDataSource& _pending;
  IGameRecording* _recording;
  std::vector<account::Purse::Entry> _wins;        // of the bet, until it has finished
  int64_t _bookedWin = 0;                          // so much of the pending one
  bool _owesExp = false;                           // the bet counts, but its reels still turn
  std::optional<net::DoubleWinResultData> _drawn;  // whose events have yet to run
};

}  // namespace tidewheel::slots
