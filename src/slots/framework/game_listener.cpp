#include "slots/framework/game_listener.h"

#include <cmath>

#include "core/data/amounts.h"
#include "core/text/localize_manager.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {

using core::Localized;

void GameListener::OnSpinStart() {
  if (_game.IsInFree().Current()) Record();
}

void GameListener::OnStartRunSpinResultEvents() {
  _bet.OnPlayed();
  BookWin(_game.Booked());
  const SpinResult& result = _game.SpinResult();
  // The server may pay each win with its result, or all with the last one.
  for (const auto& win : _wins) win->by = result.IsBetOver() ? _game.Booked() : _game.NextBooking();
  _owesExp = !_game.IsInFree().Current() && result.ContainsEvent("spin");
  if (result.PayRatio() >= _common.Data().record_win_ratio || result.IsFreeSpinBegin()) Record();
}

// What the pending win has grown by.
void GameListener::BookWin(const net::Booking& booking) {
  const int64_t growth = core::Difference(_game.PendingWin(), std::exchange(_bookedWin, _game.PendingWin()));
  _wins.push_back(_user.Balance.Book(net::BalanceData::From(_bet.BetType(), growth), booking));
}

Task<> GameListener::OnBetFirstSpinStopped() {
  if (_recording) _recording->TakeThumbnail();
  co_await AddExpAsync();
}

Task<> GameListener::AddExpAsync() {
  if (!std::exchange(_owesExp, false)) co_return;
  auto bet = static_cast<float>(_bet.Bet());
  switch (_bet.BetType()) {
    case net::CurrencyType::Coin:
      co_await _addExp.AddExp(_bet.Bet(), _game.Booked());
      break;
    case net::CurrencyType::Gem:
      co_await _addExp.AddExp(core::ToAmount(_common.Data().gem_bet_exp_ratio * bet), _game.Booked());
      break;
    case net::CurrencyType::Chip:
      co_await _addExp.AddExp(core::ToAmount(_common.Data().chip_bet_exp_ratio * bet), _game.Booked());
      break;
    case net::CurrencyType::Box:
      break;
  }
}

// Where more play is bought, the pending win goes on, and is paid when that has ended: the server takes back
// what it has paid.
Task<> GameListener::OnBetFinish() {
  const auto bet = net::BalanceData::From(_bet.BetType(), _bet.Bet());
  if (_game.CanDoubleWin()) co_await AnswerAsync(AskDoubleWinAsync());
  const bool goesOn = (_game.CanReFree() && co_await AnswerAsync(_reFree.AskReFree(bet))) ||
                      (_game.CanReSpin() && co_await AnswerAsync(_reSpin.AskReSpin(_bet.BetType())));

  const auto wins = std::exchange(_wins, {});
  _bookedWin = 0;
  if (wins.empty()) co_return;  // he has left meanwhile
  if (goesOn) {
    const auto money = net::BalanceData::From(_bet.BetType(), _game.PendingWin());
    _wins = {_user.Balance.TakeBack(wins, money, _game.Booked())};
    _wins[0]->by = _game.NextBooking();
  } else {
    for (const auto& win : wins) co_await _user.Balance.ShowAsync(win);
    co_await StopRecordingAsync().WhenEnded();
  }
  co_await RunDrawnAsync();
}

Task<> GameListener::RunDrawnAsync() {
  const auto drawn = std::exchange(_drawn, {});
  if (drawn) co_await _eventRunner.RunAsync(drawn->events, nullptr, drawn->booking);
}

// He has his win, and the bet's experience, also when he doesn't wait for the show; but not the win of a bet
// which goes on when he comes again. A bet that was never played comes back; what he has bought waits for
// him.
void GameListener::OnLeave() {
  _bet.GiveBack();
  AddExpAsync().Forget();
  for (const auto& win : std::exchange(_wins, {})) {
    if (_game.SpinResult().IsBetOver()) {
      _user.Balance.ShowAsync(win).Forget();
    } else if (!win->isSeen) {
      _user.Balance.Refund(win);
    }
  }
  RunDrawnAsync().Forget();
}

// A server that refuses a bet may also drop it: then nothing of it counts, whatever its show says. Else it is
// booked with the leave.
Task<> GameListener::OnConfirmFaulted() {
  co_await Until([this] { return !_pending.HasPendingConfirmInfos() || _game.Leaving().Current(); });
  if (_game.Leaving().Current()) co_return;
  _user.Balance.Refuse(_game.Booked());
}

Task<> GameListener::AskDoubleWinAsync() {
  _drawn = co_await _doubleWin.AskDoubleWin(_bet.BetType());
  if (_drawn) {
    // What is in the currency of the bet becomes a part of its win; the player has all else at once.
    net::BalanceData prize;
    prize.Add(_drawn->prize);
    int64_t win = core::Sum(_game.PendingWin(), prize.Get(_bet.BetType()));
    _game.SetPendingWin(win);
    _game.SetWin(win);
    BookWin(_drawn->draw);
  }
  co_await Seconds(0.5);
}

template <class T>
Task<T> GameListener::AnswerAsync(Task<T> offer) {
  try {
    co_return co_await std::move(offer);
  } catch (...) {
    if (GetScope().HasEnded()) throw;
    LogFailure(*this, "an offer");
  }
  co_return T();
}

Task<> GameListener::OnNoCacheWhenSpin() {
  co_await _dialogs.CreateForceOkAsync(Localized("room_update_failed_title"),
                                       Localized("room_update_failed_content"), Localized("quit"),
                                       [this] { _leave.Leave(); });
}

void GameListener::Record() {
  if (_recording) _recording->StartRecordingOrResetTimeOutChecking();
}

// Only a win that is worth sharing is waited for.
Task<> GameListener::StopRecordingAsync() {
  if (!_recording) co_return;
  int64_t win = _game.PendingWin(), bet = _game.Bet();
  double ratio = std::round(static_cast<double>(win) / static_cast<double>(bet) * 1000) / 1000;
  Task<Json> recorded = _recording->StopRecordingAsync(bet, win, ratio);
  if (ratio <= _common.Data().share_big_win_ratio) co_return;
  Json replay = co_await std::move(recorded);
  if (!replay.IsNone()) co_await _recording->ShareAsync(replay);
}

}  // namespace tidewheel::slots
