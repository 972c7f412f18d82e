#pragma once

#include <map>

#include "net/events/event_handle_method_map.h"

namespace tidewheel::account {

// What the player can own or be given: currencies and items, by the server's names for them. Icons and texts
// are found by a resource name, which several of them may share.
class AssetInfoDataSource : public Scoped {
 public:
  explicit AssetInfoDataSource(net::EventHandleMethodMap& events);

  // The asset's own name, where the server tells of no other.
  std::string GetResName(std::string_view assetName) const;
  // In the player's language.
  std::string GetName(std::string_view assetName) const;

 private:
  std::map<std::string, std::string, std::less<>> _resNames;
};

}  // namespace tidewheel::account
