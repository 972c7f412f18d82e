#pragma once

#include "engine/task/task.h"
#include "net/balance_data.h"

namespace tidewheel::net {

class ICurrentUserBalance {
 public:
  virtual ~ICurrentUserBalance() = default;

  // Ends when the player has seen it, and the balances are right.
  virtual Task<> ChangeBalanceAsync(BalanceData change) = 0;
  // The same, for what the server has just booked, once `show` has ended, however it ends. If the server has
  // told the whole balance meanwhile, that holds the gain already.
  virtual Task<> GainAsync(BalanceData gain, Task<> show) = 0;
};

}  // namespace tidewheel::net
