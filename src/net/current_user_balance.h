#pragma once

#include "engine/task/task.h"
#include "net/balance_data.h"

namespace tidewheel::net {

class ICurrentUserBalance {
 public:
  virtual ~ICurrentUserBalance() = default;

  // Ends when the player has seen it, and the balances are right.
  virtual Task<> ChangeBalanceAsync(BalanceData change) = 0;
};

}  // namespace tidewheel::net
