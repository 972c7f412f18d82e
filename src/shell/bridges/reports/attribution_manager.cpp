/*
 * Packs what players do into named events with an object of values, and sends them to the
 * attribution service. The other methods end in TrackRichEvent, the one place that uses the SDK,
 * so without one they do nothing.
 */
#include "shell/bridges/reports/attribution_manager.h"

namespace tidewheel::shell {
namespace {

constexpr const char* contentType = "category_a";

}  // namespace

void AttributionManager::TrackPurchase(const std::string& amount, const std::string& currency,
                                       const std::string& productId, const std::string& channel) {
  TrackRichEvent("purchase", Json::Object({{"revenue", amount},
                                           {"content_type", contentType},
                                           {"content_id", productId},
                                           {"currency", currency},
                                           {"media_source", channel}}));
}

void AttributionManager::TrackClickEvent(const std::string& buttonId) {
  // The button is part of the event's name: "shop" is sent as "click_shop".
  TrackRichEvent("click_" + buttonId, Json::Object({{"content_type", contentType}}));
}

void AttributionManager::TrackEvent(const std::string& id, const std::string& value) {
  TrackRichEvent(id, Json::Object({{"event_value", value}, {"content_type", contentType}}));
}

void AttributionManager::TrackRichEvent(const std::string& key, const Json& values) {
  // Values pass unchanged, so a caller with numbers has to make them texts first, as TuvStatistics
  // does.
  if (_sdk) _sdk->SendEvent(key, values);
}

}  // namespace tidewheel::shell
