#pragma once

#include "engine/task/task.h"
#include "net/balance_data.h"
#include "net/events/booking.h"

namespace tidewheel::net {

class ICurrentUserBalance {
 public:
  virtual ~ICurrentUserBalance() = default;

  // Gives the player what the server has booked, or takes it. He sees it once `show` has ended: done, failed,
  // or gone with its window. It isn't added to a balance that holds it already: the server may have told one
  // since, or before. Ends when the balances are right.
  virtual Task<> GainAsync(BalanceData gain, Task<> show = {}, Booking booking = Booking::Present()) = 0;
};

}  // namespace tidewheel::net
