#include "account/items/asset_info_data_source.h"

#include "core/text/localize_manager.h"

namespace tidewheel::account {
namespace {

struct AssetData {
  std::string name, tag;
};
BOOST_DESCRIBE_STRUCT(AssetData, (), (name, tag))

struct SyncData {
  std::vector<AssetData> items;
};
BOOST_DESCRIBE_STRUCT(SyncData, (), (items))

}  // namespace

AssetInfoDataSource::AssetInfoDataSource(net::EventHandleMethodMap& events) {
  events.Register("sync_all_items_data",
                  {*this, [this](const SyncData& data) {
                     decltype(_resNames) resNames;
                     for (const AssetData& each : data.items) {
                       if (!resNames.emplace(each.name, each.tag).second) {
                         throw std::runtime_error("there is more than one " + each.name);
                       }
                     }
                     _resNames = std::move(resNames);
                   }});
}

std::string AssetInfoDataSource::GetResName(std::string_view assetName) const {
  auto found = _resNames.find(assetName);
  return found == _resNames.end() ? std::string(assetName) : found->second;
}

std::string AssetInfoDataSource::GetName(std::string_view assetName) const {
  return core::Localized("Asset/name_" + GetResName(assetName));
}

}  // namespace tidewheel::account
