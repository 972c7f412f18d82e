#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/content/catalog.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::shell {

// The server's names for scenes and other content. Which key of the catalog one stands for is told by the
// event "sync_resources_data", all of them anew each time. The game needs none for what is its own.
class ResourceDataSource : public Scoped {
 public:
  ResourceDataSource(net::EventHandleMethodMap& events, Catalog& catalog);

  // Takes a name of the server, or a key of the app's content; "shell/own_names" tells which of those servers
  // know by which name. Gives the server's key for it, where it has one, or else the app's own: a game's name
  // stands for its scene, and any other for itself.
  std::string Get(std::string_view name) const;

 private:
  Catalog& _catalog;
  std::map<std::string, std::string, std::less<>> _data, _own;
};

}  // namespace tidewheel::shell
