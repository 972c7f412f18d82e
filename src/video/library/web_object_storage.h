#pragma once

#include "engine/web/web_client.h"
#include "video/library/object_storage.h"

namespace tidewheel::video {

// The storage of one region of the world.
struct StorageRegion {
  std::string region;
  std::string endpoint;      // an address; or a path, on the game's own server
  std::string identityPool;  // by which the storage knows the game's players
};
BOOST_DESCRIBE_STRUCT(StorageRegion, (), (region, endpoint, identityPool))

// A storage that takes POSTs below <endpoint>/<bucket>/: "abort", and for a key "<key>/begin", which gives
// the number of the upload, "<key>/part" and "<key>/complete".
class WebObjectStorage : public IObjectStorage, public Scoped {
 public:
  // The game's own server knows the player by his cookie; no other storage gets to see that.
  WebObjectStorage(IWebClient& web, StorageRegion region, bool isOnGameServer)
      : _web(web), _region(std::move(region)), _isOnGameServer(isOnGameServer) {}

  Task<> AbortUploadsAsync(std::string bucket, int64_t begunBefore) override;
  Task<> UploadPublicReadAsync(Upload upload) override;

 private:
  Task<std::string> PostAsync(std::string path, WebFields query, WebRequest request = {});

  IWebClient& _web;
  StorageRegion _region;
  bool _isOnGameServer;
};

}  // namespace tidewheel::video
