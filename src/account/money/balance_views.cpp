#include "account/money/balance_views.h"

namespace tidewheel::account {

void BalanceView::Follow(CurrencyType type) {
  const ReadOnlyProperty<int64_t>& balance = _balance->Get(type);
  _number.Show(balance.Current());
  balance.Changes().Subscribe([this](int64_t now) { _number.CountUpTo(now); }).EndWith(*this);
}

}  // namespace tidewheel::account
