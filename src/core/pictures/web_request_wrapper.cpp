#include "core/pictures/web_request_wrapper.h"

#include <algorithm>
#include <cctype>

#include "engine/base/log.h"
#include "engine/draw/pictures.h"
#include "engine/task/worker.h"

namespace tidewheel::core {
namespace {

// Empty when the answer is a good one.
std::string ErrorOf(const WebResponse& response) {
  if (response.failure != WebFailure::None) return response.error;
  return response.IsSuccess() ? "" : "HTTP " + std::to_string(response.status);
}

}  // namespace

bool HasScheme(std::string_view address, std::string_view scheme) {
  return std::ranges::equal(address.substr(0, scheme.size()), scheme, {},
                            [](unsigned char c) { return std::tolower(c); });
}

Task<std::optional<DownloadFailure>> WebRequestWrapper::DownloadFileAsync(
    std::string url, std::string file, std::function<void(float)> progress) {
  WebRequest request{.url = url, .file = std::move(file)};
  if (progress) {
    request.progress = [progress](int64_t received, int64_t total) {
      if (total > 0) progress(static_cast<float>(double(received) / double(total)));
    };
  }
  std::string error = ErrorOf(co_await _web.SendAsync(std::move(request)));
  if (!error.empty()) {
    LogWarning("WebRequestWrapper", "{}: {}", url, error);
    co_return DownloadFailure{.content = error};
  }
  if (progress) progress(1);
  co_return std::nullopt;
}

Task<std::optional<Pixels>> WebRequestWrapper::GetPictureAsync(std::string url, double timeout) {
  WebResponse response = co_await GetAsync(url, timeout);
  std::string error = ErrorOf(response);
  try {
    if (error.empty()) {
      co_return co_await OnWorker([bytes = std::move(response.body)] { return DecodePicture(bytes); });
    }
  } catch (const std::runtime_error& failure) {
    error = failure.what();
  }
  LogWarning("WebRequestWrapper", "{}: {}", url, error);
  co_return std::nullopt;
}

Task<std::shared_ptr<Texture>> WebRequestWrapper::GetTextureAsync(std::string url) {
  std::optional<Pixels> picture = co_await GetPictureAsync(url);
  co_return picture ? MakeTexture(*picture) : nullptr;
}

Task<std::string> WebRequestWrapper::GetAudioClipAsync(std::string url) {
  WebResponse response = co_await GetAsync(url);
  std::string error = ErrorOf(response);
  if (error.empty()) co_return std::move(response.body);
  LogWarning("WebRequestWrapper", "{}: {}", url, error);
  co_return "";
}

std::shared_ptr<Texture> MakeTexture(const Pixels& picture) {
  try {
    return std::make_shared<Texture>(picture, TextureFilter::Shrinkable);
  } catch (const std::runtime_error& failure) {
    LogWarning("WebRequestWrapper", "{}", failure.what());
    return nullptr;
  }
}

}  // namespace tidewheel::core
