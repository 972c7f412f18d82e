#include "shell/global_common_config_data_source.h"

namespace tidewheel::shell {

GlobalCommonConfigDataSource::GlobalCommonConfigDataSource(net::EventHandleMethodMap& events) {
  events.Register("sync_global_common_config", {*this, [this](const ConfigData& data) { _data = data; }});
}

}  // namespace tidewheel::shell
