#include "net/server_settings.h"

#include <algorithm>

#include "engine/base/log.h"

namespace tidewheel::net {
namespace {

constexpr double longestProbe = 3;  // seconds

const std::string& Choose(Region region, const std::string& url, const std::string& cnUrl) {
  return region == Region::Cn && !cnUrl.empty() ? cnUrl : url;
}

}  // namespace

const std::string& ServerSettings::Url() const { return Choose(_currentRegion, _values.url, _values.cnUrl); }

Task<> ServerSettings::CheckRegionAsync() {
  if (!_isProbed && !_probe.IsRunning()) _probe = ProbeAsync();
  return _probe;
}

Task<> ServerSettings::ProbeAsync() {
  try {
    WebResponse answer = co_await _web.SendAsync(
        {.url = _values.probeUrl, .method = WebMethod::Head, .timeout = longestProbe});
    _currentRegion = answer.failure == WebFailure::None ? Region::Us : Region::Cn;
    _isProbed = true;
    LogInfo("ServerSettings", "region {}", _currentRegion == Region::Us ? "Us" : "Cn");
  } catch (const std::exception& failure) {
    LogError("ServerSettings", "the region stays as it is: {}", failure.what());
  }
}

const std::string& ServerInfo::UrlFor(Region region) const { return Choose(region, url, cn_url); }

const ServerInfo* ServerListInfo::FirstRecommendedServer() const {
  auto found = std::ranges::find_if(servers, &ServerInfo::recommended);
  return found == servers.end() ? nullptr : &*found;
}

}  // namespace tidewheel::net
