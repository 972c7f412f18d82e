#pragma once

#include <map>

#include "engine/content/catalog.h"
#include "net/calls/event_queue_http_client.h"
#include "net/server_settings.h"
#include "video/library/web_object_storage.h"

namespace tidewheel::video {

// Puts files into the storage of the region where the player is now. The content's "video/storage" says
// which these are.
class UploadUtility : public Scoped {
 public:
  UploadUtility(Catalog& catalog, IWebClient& web, net::ServerSettings& serverSettings,
                net::EventQueueHttpClient& httpClient);

  // Whether it is there now; a failure is logged. `onProgress` hears of 0 to 100.
  Task<bool> UploadPublicReadMultiPartAsync(std::string key, std::string filePath,
                                            std::function<void(int)> onProgress);

 private:
  struct Settings {
    std::string bucket;
    StorageRegion cn, us;
    BOOST_DESCRIBE_CLASS(Settings, (), (bucket, cn, us), (), ())
  };
  IObjectStorage& TransferUtility();

  const Settings _settings;
  IWebClient& _web;
  net::ServerSettings& _serverSettings;
  net::EventQueueHttpClient& _httpClient;
  std::map<net::Region, Owned<WebObjectStorage>> _storages;
};

}  // namespace tidewheel::video
