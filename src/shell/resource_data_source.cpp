/*
 * Translates the server's names into catalog keys, with a map that its event replaces as a whole.
 */
#include "shell/resource_data_source.h"

namespace tidewheel::shell {
namespace {

struct Data {
  std::map<std::string, std::string, std::less<>> data;
};
BOOST_DESCRIBE_STRUCT(Data, (), (data))

}  // namespace

ResourceDataSource::ResourceDataSource(net::EventHandleMethodMap& events) {
  events.Register("sync_resources_data", {*this, [this](const Data& event) { _data = event.data; }});
}

// Finds by string_view without making a string, thanks to the map's std::less<>.
std::string ResourceDataSource::Get(std::string_view name) const {
  auto found = _data.find(name);
  return found == _data.end() ? std::string(name) : found->second;
}

}  // namespace tidewheel::shell
