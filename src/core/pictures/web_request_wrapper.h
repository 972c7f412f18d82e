#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/base/pixels.h"
#include "engine/draw/texture.h"
#include "engine/task/workers.h"
#include "engine/web/web_client.h"

namespace tidewheel::core {

// Whether an address is one of "file:", say, in whatever letters that stands there.
bool HasScheme(std::string_view address, std::string_view scheme);
inline bool IsWebAddress(std::string_view address) {
  return HasScheme(address, "http://") || HasScheme(address, "https://");
}

// What the server names has to be on the web: it has no say about this device's files. Empty, and logged, for
// anything else.
std::string WebAddressOnly(const std::string& address);

// No place shows a picture from outside with more pixels along a side: larger ones are made smaller while
// they are read.
inline constexpr int longestSide = 512;

// What a dialog says of a download that failed.
struct DownloadFailure {
  std::string title = "Dialog/download_error";  // a term
  std::string content;                          // what went wrong
};

// Plain downloads, apart from the conversation with the game server. Nothing is kept, or tried again. What
// they bring may be anybody's: a picture has 10 MB at most, a file `largest` bytes.
class WebRequestWrapper : public Scoped {
 public:
  explicit WebRequestWrapper(IWebClient& web) : _web(web) {}

  Task<WebResponse> GetAsync(std::string url, double timeout = 0) {
    return _web.SendAsync({.url = std::move(url), .timeout = timeout});
  }
  // The file is there when it is whole. Gives none when all went well. `progress` hears of a part of 1, and
  // of 1 at the end.
  Task<std::optional<DownloadFailure>> DownloadFileAsync(std::string url, std::string file,
                                                         std::function<void(float)> progress = {},
                                                         int64_t largest = 100'000'000,
                                                         CancelToken token = {});
  // These give none, or nothing, when it can't be had; that is logged.
  Task<std::optional<Pixels>> GetPictureAsync(std::string url, double timeout = 0);
  Task<std::shared_ptr<Texture>> GetTextureAsync(std::string url);
  Task<std::string> GetAudioClipAsync(std::string url);  // the bytes, as a SoundGroup takes them

 private:
  IWebClient& _web;
  Workers _largeReader{"WebRequestWrapper"};
};

// A texture for pictures from outside, which are mostly shown smaller than they are. None, and logged, when
// it is too large for this device.
std::shared_ptr<Texture> MakeTexture(const Pixels& picture);

}  // namespace tidewheel::core
