#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "net/calls/system_status.h"

namespace tidewheel::net {

// Shows the player that he has to wait.
class SystemStatusView : public Component {
 private:
  void Started() override;

  Ref<Object> busy;    // what turns while a request is under way
  Ref<Object> dimmer;  // what lies over the screen
  Injected<SystemStatus> _systemStatus;

  BOOST_DESCRIBE_CLASS(SystemStatusView, (Component), (), (), (busy, dimmer, _systemStatus))
};

}  // namespace tidewheel::net
