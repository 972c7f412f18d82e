#pragma once

#include "engine/base/log.h"
#include "engine/object/object.h"

namespace tidewheel::cabinet {

// Restarts the cabinet's computer.
class IMachineRestart {
 public:
  virtual ~IMachineRestart() = default;
  // Throws when it is refused.
  virtual void RebootSystem() = 0;
};

// For any computer that is no cabinet's.
class SimulatedRestart : public Component, public IMachineRestart {
 public:
  void RebootSystem() override { LogWarning("SimulatedRestart", "the machine would restart now"); }

  BOOST_DESCRIBE_CLASS(SimulatedRestart, (Component), (), (), ())
};

}  // namespace tidewheel::cabinet
