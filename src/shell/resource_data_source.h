#pragma once

#include <map>
#include <string>
#include <string_view>

#include "net/event_handle_method_map.h"

namespace tidewheel::shell {

// The server's names for scenes and other content. Which key of the catalog one stands for is told by the
// event "sync_resources_data", all of them anew each time.
class ResourceDataSource : public Scoped {
 public:
  explicit ResourceDataSource(net::EventHandleMethodMap& events);

  // The name itself, where the server has no other key for it.
  std::string Get(std::string_view name) const;

 private:
  std::map<std::string, std::string, std::less<>> _data;
};

}  // namespace tidewheel::shell
