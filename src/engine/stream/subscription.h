#pragma once

#include <functional>
#include <vector>

#include "engine/stream/counted.h"
#include "engine/task/scope.h"

namespace tidewheel {

class Receiver;
class Subscriptions;

// The handle of a subscription, which ends with it: nothing is received any more, and what the subscriber's
// function holds is let go. It also ends by itself when its stream does.
class [[nodiscard("the subscription ends with its handle")]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(Receiver& receiver);
  Subscription(Subscription&&) noexcept = default;
  Subscription& operator=(Subscription other) noexcept {
    std::swap(_receiver, other._receiver);
    return *this;
  }
  ~Subscription() { End(); }

  // Subscribes to nothing, but runs this once, when it ends.
  static Subscription AtEnd(std::function<void()> run);

  void End();
  bool IsLive() const;

  // In place of the handle: ends it together with its owner, a scope, or the others of a group.
  void EndWith(const Scoped& owner) && { std::move(*this).EndWith(owner.GetScope()); }
  void EndWith(Scope& scope) &&;
  void EndWith(Subscriptions& group) &&;

  // How many are live in the whole process, those included that the steps of a stream hold among themselves.
  static int Count();

 private:
  Shared<Counted> _receiver;
};

// Subscriptions that end together.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(const Subscriptions&) = delete;
  ~Subscriptions() { Dispose(); }

  // Ends all, in the order of adding.
  void Clear();
  // Ends all; whatever is added from now on ends at once.
  void Dispose();

 private:
  friend class Subscription;
  void Add(Subscription subscription);

  std::vector<Subscription> _members;
  bool _disposed = false;
};

}  // namespace tidewheel
