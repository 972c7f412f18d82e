#pragma once

#include <functional>

#include "engine/content/catalog.h"
#include "engine/web/web_client.h"
#include "net/calls/event_queue_http_client.h"
#include "net/server_settings.h"

namespace tidewheel::video {

// Puts files where anybody can read them: into the object storage of the region where the player is now. The
// content's "video/storage" says which these are.
//
// A storage takes POSTs below <endpoint>/<bucket>/: "abort", and for a key "<key>/begin", which gives the
// number of the upload, "<key>/part" and "<key>/complete".
class UploadUtility : public Scoped {
 public:
  UploadUtility(Catalog& catalog, IWebClient& web, net::ServerSettings& serverSettings,
                net::EventQueueHttpClient& httpClient);

  // Whether all of it is there now, in place of what had its key; a failure is logged. `onProgress` hears of
  // 0 to 100.
  Task<bool> UploadPublicReadMultiPartAsync(std::string key, std::string filePath,
                                            std::function<void(int)> onProgress);

 private:
  struct Region {
    std::string region;
    std::string endpoint;      // an address; or a path, on the game's own server
    std::string identityPool;  // by which the storage knows the game's players
    BOOST_DESCRIBE_CLASS(Region, (), (region, endpoint, identityPool), (), ())
  };
  struct Settings {
    std::string bucket;
    Region cn, us;
    BOOST_DESCRIBE_CLASS(Settings, (), (bucket, cn, us), (), ())
  };
  Task<> SendFileAsync(const Region& region, std::string key, std::string filePath,
                       std::function<void(int)> onProgress);
  Task<std::string> PostAsync(const Region& region, std::string path, WebFields query,
                              WebRequest request = {});

  const Settings _settings;
  IWebClient& _web;
  net::ServerSettings& _serverSettings;
  net::EventQueueHttpClient& _httpClient;
};

}  // namespace tidewheel::video
