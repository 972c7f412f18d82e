#pragma once

#include "core/time/server_time.h"
#include "core/utils.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::net {

// Sets the clock by the server's event "sync_server_time".
class ServerTimeEventRegistrant : public Scoped {
 public:
  explicit ServerTimeEventRegistrant(EventHandleMethodMap& eventMap) {
    auto set = [](const Json& event) { core::Utils::ServerTime().Set(event["time"].Integer()); };
    eventMap.Register("sync_server_time", {*this, set});
  }
};

}  // namespace tidewheel::net
