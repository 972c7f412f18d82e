/*
 * Plays a withdrawal that the server has already decided. WithdrawBox sends the request and an
 * event brings the result; SetWithdrawResult then puts the wins first in _inOrder, hands the gain
 * to the balance and tells the attending window whether it can be played. The gain is tied to
 * _picked, which RenderEnd sets; until then Account adds the picks so far to the balance from
 * before.
 */
#include "store/bank/bank_service.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "net/calls/server_calls.h"

namespace tidewheel::store {
namespace {

struct WithdrawRecordsData {
  std::vector<std::string> withdraw_records;
};
BOOST_DESCRIBE_STRUCT(WithdrawRecordsData, (), (withdraw_records))

}  // namespace

void BankServiceV1::Initialize() {
  auto join = [this](const WithdrawRecordsData& data) {
    std::string line;
    for (const std::string& record : data.withdraw_records) line += record + std::string(13, ' ');
    _records.Set(std::move(line));
  };
  _events.Register("sync_withdraw_records", {*this, join});
  _events.Register("bank_withdraw_box_ok", {*this, [this](const Json& event) {
                                              // It may come with the answer and over the line.
                                              if (std::exchange(_last, event) == event) return;
                                              SetWithdrawResult(FromJson<WithdrawResult>(event));
                                            }});
}

void BankServiceV1::RequestWithdrawRecords() {
  net::RunFromServer(_httpClient, {.api = "bank/withdraw_records", .isBusy = false});
}

void BankServiceV1::WithdrawBox(int amount) {
  // Cleared so that a new result equal to the former one isn't dropped as a repeat.
  _last = {};
  net::RunFromServer(_httpClient, {.api = "bank/withdraw_box",
                                   .httpMethod = "POST",
                                   .parameters = {{"box_num", std::to_string(amount)}},
                                   .isBusy = true,
                                   .isSentOnce = true});
}

Subscription BankServiceV1::Attend(size_t boxes, Handler<void(bool)> show) {
  if (_boxes > 0) _show(false).Forget();
  _boxes = boxes;
  _show = std::move(show);
  return Subscription::AtEnd([service = Ref(this), window = ++_windows] {
    if (!service) return;
    // Once window 2 has attended, the end of window 1 finds another number and leaves the box
    // count of window 2 alone.
    if (window == service->_windows) service->_boxes = 0;
    service->RenderEnd();
  });
}

void BankServiceV1::SetWithdrawResult(const WithdrawResult& result) {
  // Releases the former win first: once _picked is replaced below, nothing could set the old one.
  RenderEnd();
  _picks = static_cast<int>(result.result_index.size());
  _opened = 0;
  _inOrder.clear();
  std::vector<int> others = result.bonus_result;
  // Playable means at least one pick, no more picks than boxes, and a bonus for each box.
  bool fits = _picks > 0 && std::cmp_less_equal(_picks, _boxes) && others.size() == _boxes;
  // Bonuses 5, 0, 20 with index 2 give the order 20, 5, 0. The erasing goes by value and removes
  // one entry, so an equal bonus in another box stays. An index out of range counts as 0 gems and
  // makes the result unplayable.
  for (int index : result.result_index) {
    const bool isThere = index >= 0 && index < std::ssize(result.bonus_result);
    _inOrder.push_back(isThere ? result.bonus_result[index] : 0);
    if (auto won = std::ranges::find(others, _inOrder.back()); won != others.end()) others.erase(won);
    fits = fits && isThere;
  }
  _inOrder.insert(_inOrder.end(), others.begin(), others.end());

  // Taken before the gain is handed over, so that Account starts from a balance without it.
  _before = Balance();
  _picked = {};
  _balance.GainAsync(WinOf(_picks), _picked.GetTask()).Forget();
  if (!fits) RenderEnd();
  // With 0 boxes no result fits, so the win has been released by now and there is no window to
  // tell.
  if (_boxes == 0) return;
  if (!fits)
    LogError(LogName(), "the result doesn't fit a game of {} boxes: {}", _boxes, ToJson(result).Write());
  _show(fits).Forget();
}

net::BalanceData BankServiceV1::WinOf(int picks) const {
  net::BalanceData win;
  // Each pick turns one box into coins at the ratio, plus its gems: at a ratio of 100, picks of 20
  // and 5 make 200 coins, 25 gems and -2 boxes.
  for (int i = 0; i < picks; ++i) win += {.coin = _balance.BoxToCoinRatio(), .gem = _inOrder[i], .box = -1};
  return win;
}

net::BalanceData BankServiceV1::Balance() const {
  return {
      .coin = _balance.Coin().Current(), .gem = _balance.Gem().Current(), .box = _balance.Box().Current()};
}

net::BalanceData BankServiceV1::Account() const {
  // Once the win is released the real balance counts; adding the picks to it would count them
  // twice.
  if (_picked.IsSet()) return Balance();
  net::BalanceData account = _before;
  // Opening the remaining boxes takes _opened beyond _picks; the cap keeps their gems out of the
  // sum.
  return account += WinOf(std::min(_opened, _picks));
}

}  // namespace tidewheel::store
