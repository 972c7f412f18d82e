/*
 * Passes the end of a handle on to the receiver behind it, and keeps groups of handles. A handle
 * holds its receiver as a plain Counted, which ReceiverOf casts back. End and EndWith empty the
 * handle, so that later calls on it do nothing.
 */
#include "engine/stream/subscription.h"

#include "engine/stream/receiver.h"

namespace tidewheel {
namespace {

class AtEndReceiver final : public Receiver {
 public:
  explicit AtEndReceiver(std::function<void()> run) : _run(std::move(run)) {}

 private:
  void Clear() override {
    // Taken out first, since RunNow calls Clear again on an ended receiver. Run wouldn't do: it
    // skips the call once that has ended.
    if (auto run = std::exchange(_run, nullptr)) RunNow(run);
  }
  std::function<void()> _run;
};

Receiver& ReceiverOf(const Shared<Counted>& receiver) { return static_cast<Receiver&>(*receiver); }

}  // namespace

Subscription::Subscription(Receiver& receiver) : _receiver(receiver) {}

Subscription Subscription::AtEnd(std::function<void()> run) {
  return Subscription(*new AtEndReceiver(std::move(run)));
}

void Subscription::End() {
  if (auto receiver = std::exchange(_receiver, {})) ReceiverOf(receiver).End();
}

bool Subscription::IsLive() const { return _receiver && !ReceiverOf(_receiver).HasEnded(); }

void Subscription::EndWith(Scope& scope) && {
  if (auto receiver = std::exchange(_receiver, {})) ReceiverOf(receiver).EndWith(scope);
}

void Subscription::EndWith(Subscriptions& group) && { group.Add(std::move(*this)); }

int Subscription::Count() { return Receiver::LiveCount(); }

void Subscriptions::Add(Subscription subscription) {
  // The parameter goes on return, and ends its subscription.
  if (_disposed) return;
  // Those that ended by themselves make room before the list grows.
  if (_members.size() == _members.capacity()) {
    std::erase_if(_members, [](const Subscription& each) { return !each.IsLive(); });
  }
  _members.push_back(std::move(subscription));
}

// Empties the member first: what runs at an end may add to this group, and that stays.
void Subscriptions::Clear() { std::exchange(_members, {}).clear(); }

void Subscriptions::Dispose() {
  // Set before clearing, so that what is added meanwhile ends at once.
  _disposed = true;
  Clear();
}

}  // namespace tidewheel
