#include "video/library/upload_utility.h"

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"

namespace tidewheel::video {

UploadUtility::UploadUtility(Catalog& catalog, IWebClient& web, net::ServerSettings& serverSettings,
                             net::EventQueueHttpClient& httpClient)
    : _settings(FromJson<Settings>(catalog.GetData("video/storage"))),
      _web(web),
      _serverSettings(serverSettings),
      _httpClient(httpClient) {}

Task<bool> UploadUtility::UploadPublicReadMultiPartAsync(std::string key, std::string filePath,
                                                         std::function<void(int)> onProgress) {
  IObjectStorage& storage = TransferUtility();
  try {
    co_await storage.AbortUploadsAsync(_settings.bucket, core::Utils::ServerTime().Now() - 3600);
  } catch (const std::runtime_error& error) {
    LogWarning("UploadUtility", "old uploads stay: {}", error.what());
  }
  try {
    co_await storage.UploadPublicReadAsync({_settings.bucket, key, filePath, 5 << 20, onProgress});
  } catch (const std::runtime_error& error) {
    LogWarning("UploadUtility", "can't upload {}: {}", key, error.what());
    co_return false;
  }
  LogInfo("UploadUtility", "{} is uploaded", key);
  co_return true;
}

IObjectStorage& UploadUtility::TransferUtility() {
  const net::Region where = _serverSettings.CurrentRegion();
  Owned<WebObjectStorage>& storage = _storages[where];
  if (!storage) {
    StorageRegion region = where == net::Region::Cn ? _settings.cn : _settings.us;
    const bool isOnGameServer = region.endpoint.starts_with('/');
    if (isOnGameServer) region.endpoint = _httpClient.GetUrlBase() + region.endpoint;
    storage = MakeOwned<WebObjectStorage>(_web, std::move(region), isOnGameServer);
  }
  return *storage;
}

}  // namespace tidewheel::video
