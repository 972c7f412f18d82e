/*
 * Uploads a file in parts to the storage of the player's region. It first has old unfinished
 * uploads dropped, then begins a new one, sends its parts in turn under the number received, and
 * completes it. Requests go through PostAsync, which throws on failure; the public method turns
 * that into a log line and false.
 */
#include "video/library/upload_utility.h"

#include <filesystem>
#include <fstream>

#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/task/worker.h"

namespace tidewheel::video {
namespace {

// 5 MiB, that is 5 × 1,048,576 = 5,242,880 bytes.
constexpr int64_t partSize = 5 << 20;

std::string ReadPart(const std::string& file, int64_t from, int64_t size) {
  std::string bytes(static_cast<size_t>(size), '\0');
  // Reading fails when fewer than `size` bytes are left, so a file that shrank meanwhile ends the
  // upload instead of being padded with zeros.
  if (!std::ifstream(file, std::ios::binary).seekg(from).read(bytes.data(), size)) {
    throw std::runtime_error("can't read " + file);
  }
  return bytes;
}

}  // namespace

UploadUtility::UploadUtility(Catalog& catalog, IWebClient& web, net::ServerSettings& serverSettings,
                             net::EventQueueHttpClient& httpClient)
    : _settings(FromJson<Settings>(catalog.GetData("video/storage"))),
      _web(web),
      _serverSettings(serverSettings),
      _httpClient(httpClient) {}

Task<bool> UploadUtility::UploadPublicReadMultiPartAsync(std::string key, std::string filePath,
                                                         std::function<void(int)> onProgress) {
  // Chosen once, so that all requests of an upload reach the same region, even if the player's
  // region changes midway.
  const Region& region = _serverSettings.CurrentRegion() == net::Region::Cn ? _settings.cn : _settings.us;
  try {
    // The parts of uploads that have never ended.
    const int64_t anHourAgo = core::Utils::ServerTime().Now() - 3600;
    // Uploads begun within the last hour are spared, as they may still be running. A failure here
    // is caught separately and doesn't stop the new upload.
    co_await PostAsync(region, "abort", {{"before", std::to_string(anHourAgo)}});
  } catch (const std::runtime_error& error) {
    LogWarning("UploadUtility", "old uploads stay: {}", error.what());
  }
  try {
    // `key` is copied, not moved, because the log lines below still need it.
    co_await SendFileAsync(region, key, std::move(filePath), std::move(onProgress));
  } catch (const std::runtime_error& error) {
    LogWarning("UploadUtility", "can't upload {}: {}", key, error.what());
    co_return false;
  }
  LogInfo("UploadUtility", "{} is uploaded", key);
  co_return true;
}

Task<> UploadUtility::SendFileAsync(const Region& region, std::string key, std::string filePath,
                                    std::function<void(int)> onProgress) {
  // A missing file throws a filesystem_error, which is a std::runtime_error too and so ends in the
  // caller's catch.
  const auto size = static_cast<int64_t>(std::filesystem::file_size(filePath));
  const std::string number = co_await PostAsync(region, key + "/begin", {{"access", "public-read"}});
  int parts = 0;
  // 12 MiB go out as parts of 5, 5 and 2 MiB. An empty file has no part, and its upload is
  // completed with a count of 0.
  for (int64_t from = 0; from < size; from += partSize) {
    WebRequest part;
    // Read on a worker, so that the disk doesn't hold up this thread, and one part at a time, so
    // that the whole file is never in memory.
    part.body = co_await OnWorker([filePath, from, length = std::min(partSize, size - from)] {
      return ReadPart(filePath, from, length);
    });
    part.progress = [onProgress, from, size](int64_t sent, int64_t) {
      // `sent` counts within the part, `from` adds those before it: 1 MiB into the second part of
      // 12 MiB is (5 + 1) × 100 / 12 = 50.
      onProgress(static_cast<int>((from + sent) * 100 / size));
    };
    // Parts are numbered from 1, so the last number is also the count that completes the upload.
    ++parts;
    co_await PostAsync(region, key + "/part", {{"upload", number}, {"part", std::to_string(parts)}},
                       std::move(part));
  }
  co_await PostAsync(region, key + "/complete", {{"upload", number}, {"parts", std::to_string(parts)}});
  onProgress(100);
}

Task<std::string> UploadUtility::PostAsync(const Region& region, std::string path, WebFields query,
                                           WebRequest request) {
  const bool isOnGameServer = region.endpoint.starts_with('/');
  query.insert(query.end(), {{"region", region.region}, {"identity_pool", region.identityPool}});
  // With the endpoint "/store", the bucket "b" and the path "abort", this gives the game server's
  // base followed by /store/b/abort and the query.
  request.url = fmt::format("{}{}/{}/{}?{}", isOnGameServer ? _httpClient.GetUrlBase() : "", region.endpoint,
                            _settings.bucket, path, WriteFields(query));
  request.method = WebMethod::Post;
  request.headers = {{"Content-Type", "application/octet-stream"}};
  request.hasCookies = isOnGameServer;  // which knows the player by his; no other storage gets to see that
  WebResponse answer = co_await _web.SendAsync(std::move(request), GetScope().Token());
  if (answer.IsSuccess()) co_return std::move(answer.body);
  // A status of 0 says nothing, so the error text is given in its place.
  throw std::runtime_error(
      fmt::format("{}: {}", path, answer.status ? fmt::format("status {}", answer.status) : answer.error));
}

}  // namespace tidewheel::video
