/*
 * Sends a file to the storage in parts, through a chain of POSTs: "begin" gives the number of the
 * upload, each part goes out under that number, and "complete" closes it with the count of parts.
 * The parts are read on a worker and sent one after another, so the file is never held in memory
 * as a whole. Every request passes through PostAsync, which turns a failed answer into an
 * exception, so that no later step of the chain is sent.
 */
#include "video/library/web_object_storage.h"

#include <fmt/core.h>

#include <filesystem>
#include <fstream>

#include "engine/task/worker.h"

namespace tidewheel::video {
namespace {

// Throws also when the file ends before size bytes have come, since a short read sets the stream's
// fail state.
std::string ReadPart(const std::string& file, int64_t from, int64_t size) {
  std::string bytes(static_cast<size_t>(size), '\0');
  if (!std::ifstream(file, std::ios::binary).seekg(from).read(bytes.data(), size)) {
    throw std::runtime_error("can't read " + file);
  }
  return bytes;
}

}  // namespace

Task<> WebObjectStorage::AbortUploadsAsync(std::string bucket, int64_t begunBefore) {
  co_await PostAsync(bucket + "/abort", {{"before", std::to_string(begunBefore)}});
}

Task<> WebObjectStorage::UploadPublicReadAsync(Upload upload) {
  const auto size = static_cast<int64_t>(std::filesystem::file_size(upload.file));
  const std::string object = upload.bucket + "/" + upload.key;
  const std::string number = co_await PostAsync(object + "/begin", {{"access", "public-read"}});
  int parts = 0;
  // 25 bytes with a partSize of 10 go as 10, 10 and 5. An empty file has no parts and goes
  // straight to "complete". The partSize must be above 0, or from would stand still.
  for (int64_t from = 0; from < size; from += upload.partSize) {
    WebRequest part;
    part.body =
        co_await OnWorker([file = upload.file, from, length = std::min(upload.partSize, size - from)] {
          return ReadPart(file, from, length);
        });
    // Counts over the whole file: 5 bytes into the second part of that example tell (10 + 5) * 100
    // / 25 = 60. The size can't be 0 here, as an empty file never enters the loop.
    part.progress = [tell = upload.progress, from, size](int64_t sent, int64_t) {
      tell(static_cast<int>((from + sent) * 100 / size));
    };
    // Raised before it is sent, so parts are numbered from 1 and the last number is also their
    // count.
    ++parts;
    co_await PostAsync(object + "/part", {{"upload", number}, {"part", std::to_string(parts)}},
                       std::move(part));
  }
  co_await PostAsync(object + "/complete", {{"upload", number}, {"parts", std::to_string(parts)}});
  upload.progress(100);
}

Task<std::string> WebObjectStorage::PostAsync(std::string path, WebFields query, WebRequest request) {
  query.insert(query.end(), {{"region", _region.region}, {"identity_pool", _region.identityPool}});
  request.url = fmt::format("{}/{}?{}", _region.endpoint, path, WriteFields(query));
  request.method = WebMethod::Post;
  request.headers = {{"Content-Type", "application/octet-stream"}};
  request.hasCookies = _isOnGameServer;
  WebResponse answer = co_await _web.SendAsync(std::move(request), GetScope().Token());
  if (answer.IsSuccess()) co_return std::move(answer.body);
  // A status of 0 carries no news, so the client's own error text stands in for it.
  throw std::runtime_error(
      fmt::format("{}: {}", path, answer.status ? fmt::format("status {}", answer.status) : answer.error));
}

}  // namespace tidewheel::video
