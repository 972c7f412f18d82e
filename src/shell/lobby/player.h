#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/stream/stream.h"
#include "net/current_user.h"
#include "net/events/booking.h"
#include "shell/lobby/games/game_info.h"

namespace tidewheel::shell {

// What the lobby has to know of the player, and what he can pay.
class IPlayer : public net::ICurrentUser {
 public:
  virtual int Level() const = 0;
  virtual Stream<int> LevelObservable() const = 0;
  // Whether he has at least that VIP level: now, then when that changes.
  virtual Stream<bool> HasVipLevel(int level) const = 0;

  // Whether he has so much. If not, he is told where to get more.
  virtual bool ValidateEnough(int64_t amount, CurrencyType currency) = 0;
  // The same, and takes it at once. It comes back unless what `ask` begins ends with true. `later` is for
  // a price that the server takes only with something else.
  virtual Task<bool> PayForAsync(net::Assets price, std::function<Task<bool>()> ask,
                                 std::optional<net::Booking> later = {}) = 0;
  // Tells him that he needs a VIP level, and how to get there.
  virtual void RequireVipLevel(int level) = 0;
};

// The store's side of subscriptions, which open games that others still wait for.
class ISubscriptions {
 public:
  virtual ~ISubscriptions() = default;
  // Whether the player has one: now, then when that changes.
  virtual Stream<bool> IsSubscriberObservable() const = 0;
  // Where they are sold.
  virtual void OpenStore() = 0;
};

}  // namespace tidewheel::shell
