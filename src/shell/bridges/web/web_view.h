#pragma once

#include <memory>
#include <string>

#include "engine/base/math.h"

namespace tidewheel::shell {

// What a web page in the game tells.
class IWebViewListener {
 public:
  virtual ~IWebViewListener() = default;
  virtual void PageStarted() = 0;
  virtual void PageFinished() = 0;
  virtual void PageFailed(const std::string& error) = 0;
  // The player wants to leave it: by the phone's own way back, or by a link to "close" in the page.
  virtual void PageCloseAsked() = 0;
};

// A web page that the phone shows over the game. It is loaded unseen.
class IWebView {
 public:
  virtual ~IWebView() = default;
  virtual void Load(const std::string& url) = 0;
  // In pixels of the screen, from its lower left corner.
  virtual void SetFrame(Rect frame) = 0;
  // It fades in, and may slide in from below meanwhile.
  virtual void Show(bool slides) = 0;
  virtual void Hide() = 0;
};

class IWebViews {
 public:
  virtual ~IWebViews() = default;
  // The page goes with it, and what it had kept.
  virtual std::unique_ptr<IWebView> Open(IWebViewListener& listener) = 0;
};

}  // namespace tidewheel::shell
