#pragma once

#include <string>

#include "engine/json/json.h"
#include "engine/task/scope.h"

namespace tidewheel::shell {

// The service that knows which advertisement has brought a player, where the app has an account there. It
// has names of its own for "purchase" and the values of that.
class IAttributionSdk {
 public:
  virtual ~IAttributionSdk() = default;
  // The values are texts by name.
  virtual void SendEvent(const std::string& name, const Json& values) = 0;
};

// Tells that service what players do. Without one, nothing happens.
class AttributionManager : public Scoped {
 public:
  explicit AttributionManager(IAttributionSdk* sdk) : _sdk(sdk) {}

  void TrackPurchase(const std::string& amount, const std::string& currency, const std::string& productId,
                     const std::string& channel);
  void TrackClickEvent(const std::string& buttonId);
  void TrackEvent(const std::string& id, const std::string& value);
  void TrackRichEvent(const std::string& key, const Json& values);

 private:
  IAttributionSdk* _sdk;
};

}  // namespace tidewheel::shell
