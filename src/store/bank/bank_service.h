#pragma once

#include "account/money/current_user_balance.h"
#include "engine/stream/subject.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::store {

// What the server has decided of a withdrawal.
struct WithdrawResult {
  std::vector<int> bonus_result;  // the gems in each box of the game
  std::vector<int> result_index;  // which of these he wins, one for each box that he withdraws
};
BOOST_DESCRIBE_STRUCT(WithdrawResult, (), (bonus_result, result_index))

// Turns boxes into coins and gems. The server pays at once, and sends no balance; the player gets his win
// when he has picked it, when the window goes before that, or at once when there is none.
class BankServiceV1 : public IInitializable, public Scoped {
 public:
  BankServiceV1(net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient,
                account::CurrentUserBalance& balance)
      : _events(events), _httpClient(httpClient), _balance(balance) {}
  void Initialize() override;

  void RequestWithdrawRecords();
  // What others have withdrawn, as one line.
  const ReadOnlyProperty<std::string>& WithdrawRecords() const { return _records; }

  void WithdrawBox(int amount);
  // Until the handle goes, results are played by picking so many boxes. `show` is told of each whether it can
  // be; one that can't is paid already. It is also told no when another window takes its place.
  Subscription Attend(size_t boxes, Handler<void(bool canBePlayed)> show);

  // The gems in the next box that is opened: first those that he wins, then all others.
  int GetOneBox() { return _inOrder.at(_opened++); }
  int PicksLeft() const { return std::max(0, _picks - _opened); }
  // What he will have with the picks so far.
  net::BalanceData Account() const;
  // Pays the whole win, unless that is done.
  void RenderEnd() { _picked.Set(); }

 private:
  void SetWithdrawResult(const WithdrawResult& result);
  net::BalanceData WinOf(int picks) const;
  net::BalanceData Balance() const;

  net::EventHandleMethodMap& _events;
  net::EventQueueHttpClient& _httpClient;
  account::CurrentUserBalance& _balance;
  Property<std::string> _records;

  Json _last;         // result since he has last asked for one
  size_t _boxes = 0;  // of the window; 0 while there is none
  int _windows = 0;   // that have attended
  Handler<void(bool)> _show;
  std::vector<int> _inOrder;
  int _picks = 0, _opened = 0;
  Completion<> _picked;
  net::BalanceData _before;  // the picking
};

}  // namespace tidewheel::store
