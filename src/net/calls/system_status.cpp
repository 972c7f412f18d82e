#include "net/calls/system_status.h"

#include "engine/stream/combine.h"
#include "engine/stream/timers.h"

namespace tidewheel::net {
namespace {

Stream<bool> IsAbove0(const Property<int>& count) {
  return count.Values().Map([](int value) { return value > 0; }).Distinct();
}

}  // namespace

Subscription SystemStatus::Enter(Type type) {
  int busy = type == Type::Busy || type == Type::All;
  int dimmer = type == Type::Dimmer || type == Type::All;
  Add(busy, dimmer);
  return Subscription::AtEnd([self = Ref(*this), busy, dimmer] {
    if (self) self->Add(-busy, -dimmer);
  });
}

Subscription SystemStatus::Cover() {
  _covers.Set(_covers.Current() + 1);
  return Subscription::AtEnd([self = Ref(*this)] {
    if (self) self->_covers.Set(self->_covers.Current() - 1);
  });
}

void SystemStatus::Add(int busy, int dimmer) {
  _busy.Set(_busy.Current() + busy);
  _dimmer.Set(_dimmer.Current() + dimmer);
}

Stream<bool> SystemStatus::IsBusy() const { return IsAbove0(_busy); }
Stream<bool> SystemStatus::IsOnlyDimmer() const { return IsAbove0(_dimmer); }

Stream<bool> SystemStatus::IsDimmer() const {
  return CombineLatest(IsBusy(), IsOnlyDimmer()).Map([](bool busy, bool dimmer) { return busy || dimmer; });
}

Stream<bool> SystemStatus::IsCovered() const {
  return CombineLatest(IsDimmer(), IsAbove0(_covers)).Map([](bool waits, bool covered) {
    return waits || covered;
  });
}

Stream<bool> SystemStatus::HasNetworkObservable() const {
  auto isReachable = [&network = _network] { return network.IsReachable(); };
  return EveryReal(1).StartWith(0).Map(isReachable);
}

}  // namespace tidewheel::net
