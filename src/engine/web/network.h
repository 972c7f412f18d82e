#pragma once

#include "engine/task/scope.h"

namespace tidewheel {

// Whether the device has any kind of network. That a server answers is not said.
class INetwork {
 public:
  virtual ~INetwork() = default;
  virtual bool IsReachable() const = 0;
};

class Network : public INetwork, public Scoped {
 public:
  bool IsReachable() const override;
};

// For tests, and for play with a server on the same machine.
class SimulatedNetwork : public INetwork, public Scoped {
 public:
  bool IsReachable() const override { return isReachable; }
  bool isReachable = true;
};

}  // namespace tidewheel
