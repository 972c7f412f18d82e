/*
 * Downloads files, pictures and sounds, and turns failures of the network, bad HTTP statuses and
 * undecodable pictures into a logged warning and an empty result. ErrorOf is the one place that
 * judges an answer. Pictures are decoded on workers, small ones on the loop's and large ones on a
 * reader of their own, and MakeTexture makes the texture from the pixels afterwards.
 */
#include "core/pictures/web_request_wrapper.h"

#include <algorithm>
#include <cctype>

#include "engine/base/log.h"
#include "engine/draw/pictures.h"
#include "engine/task/loop.h"

namespace tidewheel::core {
namespace {

constexpr int64_t largestPicture = 10'000'000;  // bytes
constexpr int64_t quicklyRead = 1'000'000;      // bytes, and pixels

// Empty when the answer is a good one.
std::string ErrorOf(const WebResponse& response) {
  // A failure to get any answer comes first, as there is then no status worth reporting; otherwise
  // a 404 gives "HTTP 404".
  if (response.failure != WebFailure::None) return response.error;
  return response.IsSuccess() ? "" : "HTTP " + std::to_string(response.status);
}

void Check(const WebResponse& response) {
  if (const std::string error = ErrorOf(response); !error.empty()) throw std::runtime_error(error);
}

Task<Pixels> ReadAsync(std::string bytes, Workers& workers) {
  // The job and the coroutine share the pixels, so the job still has somewhere to write if the
  // coroutine is destroyed before it ends.
  auto picture = std::make_shared<Pixels>();
  co_await workers.RunAsync(
      [picture, bytes = std::move(bytes)] { *picture = DecodePicture(bytes, longestSide); });
  co_return std::move(*picture);
}

bool IsQuicklyRead(const std::string& bytes) {
  // A short file can still unpack to a huge picture, so both sizes count: 1000 × 1000 pixels is
  // just within the limit, 1001 × 1000 isn't. Widening before the product keeps 100,000 × 100,000
  // from overflowing 32 bits.
  if (std::ssize(bytes) > quicklyRead) return false;
  const auto [width, height] = MeasureBytes(bytes);
  return int64_t{width} * height <= quicklyRead;
}

}  // namespace

bool HasScheme(std::string_view address, std::string_view scheme) {
  return std::ranges::equal(address.substr(0, scheme.size()), scheme, {},
                            [](unsigned char c) { return std::tolower(c); });
}

std::string WebAddressOnly(const std::string& address) {
  // An empty address passes without a warning: it names nothing, rather than something wrong.
  if (address.empty() || IsWebAddress(address)) return address;
  LogWarning("WebRequestWrapper", "the server names something that isn't on the web: {}", address);
  return {};
}

Task<std::optional<DownloadFailure>> WebRequestWrapper::DownloadFileAsync(std::string url, std::string file,
                                                                          std::function<void(float)> progress,
                                                                          int64_t largest,
                                                                          CancelToken token) {
  // The address is copied, not moved, as the warning below still names it.
  WebRequest request{.url = url, .file = std::move(file), .largest = largest};
  if (progress) {
    request.progress = [progress](int64_t received, int64_t total) {
      // Without a known total there is no fraction to tell. The caller then hears only the final
      // 1, which is sent after success and not after a failure.
      if (total > 0) progress(static_cast<float>(double(received) / double(total)));
    };
  }
  std::string error = ErrorOf(co_await _web.SendAsync(std::move(request), std::move(token)));
  if (!error.empty()) {
    LogWarning("WebRequestWrapper", "{}: {}", url, error);
    co_return DownloadFailure{.content = error};
  }
  if (progress) progress(1);
  co_return std::nullopt;
}

// Those that are long, or unpack to much, are read one after the other: unpacking many takes no more memory
// than one, and nothing else waits for them.
Task<std::optional<Pixels>> WebRequestWrapper::GetPictureAsync(std::string url, double timeout) {
  // Check throws so that bad answers and undecodable pictures end in the same warning. Exceptions
  // that aren't a runtime_error go on to the caller.
  try {
    WebResponse response =
        co_await _web.SendAsync({.url = url, .timeout = timeout, .largest = largestPicture});
    Check(response);
    // The size is measured before the body is moved into ReadAsync; after that it can't be relied
    // on.
    Workers& reader = IsQuicklyRead(response.body) ? Loop::Get().Workers() : _largeReader;
    co_return co_await ReadAsync(std::move(response.body), reader);
  } catch (const std::runtime_error& failure) {
    LogWarning("WebRequestWrapper", "{}: {}", url, failure.what());
  }
  co_return std::nullopt;
}

Task<std::shared_ptr<Texture>> WebRequestWrapper::GetTextureAsync(std::string url) {
  std::optional<Pixels> picture = co_await GetPictureAsync(url);
  co_return picture ? MakeTexture(*picture) : nullptr;
}

Task<std::string> WebRequestWrapper::GetAudioClipAsync(std::string url) {
  WebResponse response = co_await GetAsync(url);
  std::string error = ErrorOf(response);
  // The move is needed: a member of a local isn't moved by co_return on its own, and the whole
  // sound would be copied.
  if (error.empty()) co_return std::move(response.body);
  LogWarning("WebRequestWrapper", "{}: {}", url, error);
  co_return "";
}

// Pixels that can't become a texture give null, which callers get for a failed download as well,
// so they have one case to handle.
std::shared_ptr<Texture> MakeTexture(const Pixels& picture) {
  try {
    return std::make_shared<Texture>(picture, TextureFilter::Shrinkable);
  } catch (const std::runtime_error& failure) {
    LogWarning("WebRequestWrapper", "{}", failure.what());
    return nullptr;
  }
}

}  // namespace tidewheel::core
