#include "shell/resources/resource_data_source.h"

namespace tidewheel::shell {
namespace {

struct Data {
  std::map<std::string, std::string, std::less<>> data;
};
BOOST_DESCRIBE_STRUCT(Data, (), (data))

}  // namespace

ResourceDataSource::ResourceDataSource(net::EventHandleMethodMap& events, Catalog& catalog)
    : _catalog(catalog) {
  constexpr const char* ownNames = "shell/own_names";
  if (catalog.Has(ContentKind::Data, ownNames)) ReadInto(_own, catalog.GetData(ownNames));
  events.Register("sync_resources_data", {*this, [this](const Data& event) { _data = event.data; }});
}

std::string ResourceDataSource::Get(std::string_view name) const {
  if (auto found = _data.find(name); found != _data.end()) return found->second;
  if (auto own = _own.find(name); own != _own.end()) return own->second;
  for (const auto& [known, key] : _own) {
    if (key != name) continue;
    if (auto found = _data.find(known); found != _data.end()) return found->second;
  }
  std::string game = "games/" + std::string(name) + "/main";
  return _catalog.Has(ContentKind::Scene, game) ? game : std::string(name);
}

}  // namespace tidewheel::shell
