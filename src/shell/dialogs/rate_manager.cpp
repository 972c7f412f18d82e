#include "shell/dialogs/rate_manager.h"

#include "shell/dialogs/rate_window.h"

namespace tidewheel::shell {
namespace {

constexpr const char* RATE = "rate_start";

struct RateData {
  std::string url;
  int service_id = 0;
};
BOOST_DESCRIBE_STRUCT(RateData, (), (url, service_id))

}  // namespace

RateManager::RateManager(net::EventHandleMethodMap& events, GameObjectFactory& objects,
                         Preferences& preferences)
    : _preferences(preferences) {
  auto ask = [this, &objects](const RateData& data) -> Task<> {
    if (HasRate()) co_return;
    co_await objects.ShowCoveringTaskAsync<RateWindow>(
        [=](RateWindow& window) { window.Render(data.url, std::to_string(data.service_id)); });
  };
  events.Register("request_store_review", {*this, ask});
}

bool RateManager::HasRate() const { return _preferences.GetInteger(RATE) == 1; }

void RateManager::SetHasRate() { _preferences.SetInteger(RATE, 1); }

}  // namespace tidewheel::shell
