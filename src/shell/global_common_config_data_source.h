#pragma once

#include "net/events/event_handle_method_map.h"

namespace tidewheel::shell {

// What the server has switched on for the whole game, by its event "sync_global_common_config". Whoever needs
// it looks once, when it starts.
class GlobalCommonConfigDataSource : public Scoped {
 public:
  struct ConfigData {
    bool enable_task = true, enable_redeem_code = true;
  };
  explicit GlobalCommonConfigDataSource(net::EventHandleMethodMap& events);

  const ConfigData& Data() const { return _data; }

 private:
  ConfigData _data;
};
BOOST_DESCRIBE_STRUCT(GlobalCommonConfigDataSource::ConfigData, (), (enable_task, enable_redeem_code))

}  // namespace tidewheel::shell
