#pragma once

#include <boost/describe/enum.hpp>

#include "engine/stream/property.h"
#include "engine/web/network.h"

namespace tidewheel::net {

// What the player has to wait for, of all who make him wait. Somebody shows it.
class SystemStatus : public Scoped {
 public:
  enum class Type { Busy, Dimmer, All, None };

  explicit SystemStatus(INetwork& network) : _network(network) {}

  // For as long as the handle. Waits of several add up.
  Subscription Enter(Type type);
  Subscription EnterBusy() { return Enter(Type::Busy); }
  Subscription EnterDimmer() { return Enter(Type::Dimmer); }
  Subscription EnterAll() { return Enter(Type::All); }

  // For what lies over the game until the player has answered it or it has ended, for as long as the handle.
  Subscription Cover();

  // Each sends at once, then when it changes.
  Stream<bool> IsBusy() const;
  Stream<bool> IsOnlyDimmer() const;
  Stream<bool> IsDimmer() const;  // for either reason
  // Whether he can't get at the game, also because he has to wait. Nothing is played or chosen for him then.
  Stream<bool> IsCovered() const;

  // Whether the device has a network: now, then every second.
  Stream<bool> HasNetworkObservable() const;

 private:
  void Add(int busy, int dimmer);

  INetwork& _network;
  Property<int> _busy, _dimmer, _covers;
};

BOOST_DESCRIBE_ENUM(SystemStatus::Type, Busy, Dimmer, All, None)

}  // namespace tidewheel::net
