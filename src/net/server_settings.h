#pragma once

#include <string>
#include <vector>

#include "engine/json/record.h"
#include "engine/web/web_client.h"

namespace tidewheel::net {

enum class Region { Us, Cn };  // the world, and mainland China

// Where the game server is, and from where the player sees it.
class ServerSettings : public Scoped {
 public:
  struct Values {
    std::string url, cnUrl;  // the latter, where it isn't empty, is for players in China
    std::string name;        // for what the device keeps; where it is empty, that goes by the address
    int apiVersion = 0;
    std::string probeUrl = "https://www.google.com";  // a site that can be reached from everywhere but China
  };
  ServerSettings(const Values& values, IWebClient& web) : _values(values), _web(web) {}

  const std::string& Url() const;
  // By what the device keeps for it, from each region.
  const std::string& Name() const { return _values.name.empty() ? _values.url : _values.name; }
  // The same for the server with this address: for some the address changes.
  const std::string& NameOf(const std::string& url) const { return url == _values.url ? Name() : url; }
  int ApiVersion() const { return _values.apiVersion; }

  Region CurrentRegion() const { return _currentRegion; }
  void SetCurrentRegion(Region region) { _currentRegion = region; }

  // Finds out the region, once for all who ask. When that can't even be tried, it stays as it is, and the
  // next call tries again.
  Task<> CheckRegionAsync();

 private:
  Task<> ProbeAsync();

  Values _values;
  IWebClient& _web;
  Region _currentRegion = Region::Us;
  Task<> _probe;
  bool _isProbed = false;
};
BOOST_DESCRIBE_STRUCT(ServerSettings::Values, (), (url, cnUrl, name, apiVersion, probeUrl))

// A server that the player can choose.
struct ServerInfo {
  std::string name, url, cn_url;
  bool in_maintenance = false, recommended = false;

  const std::string& UrlFor(Region region) const;
};
BOOST_DESCRIBE_STRUCT(ServerInfo, (), (name, url, cn_url, in_maintenance, recommended))

struct ServerListInfo {
  std::vector<ServerInfo> servers;

  const ServerInfo* FirstRecommendedServer() const;  // none where none is
};
BOOST_DESCRIBE_STRUCT(ServerListInfo, (), (servers))

}  // namespace tidewheel::net
