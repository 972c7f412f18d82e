#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/content/catalog.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::shell {

// The server's names for scenes and other content. Which key of the catalog one stands for is told by the
// event "sync_resources_data", all of them anew each time.
class ResourceDataSource : public Scoped {
 public:
  ResourceDataSource(net::EventHandleMethodMap& events, Catalog& catalog);

  // Where the server has no key for it: the app's own, from "shell/own_names", or else the name itself.
  std::string Get(std::string_view name) const;

 private:
  std::map<std::string, std::string, std::less<>> _data, _own;
};

}  // namespace tidewheel::shell
