#pragma once

#include "net/events/event_handle_method_map.h"
#include "shell/bridges/web/web_page_view.h"
#include "shell/bridges/web/web_view_url_mgr.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::shell {

// A window with a page that the server has chosen.
class WebViewWindow : public WebPageView {
 public:
  void SetArgs(std::string path) { _urlPath = std::move(path); }

 private:
  void Started() override;
  void PageFinished() override;
  void PageFailed(const std::string& error) override;

  Ref<Object> _loader;   // shows while the page comes
  Ref<Object> _failure;  // shows when it doesn't
  Injected<CommonWebViewUrlMgr> _webViewUrlMgr;
  std::string _urlPath;

  BOOST_DESCRIBE_CLASS(WebViewWindow, (WebPageView), (), (), (_loader, _failure, _webViewUrlMgr))
};

// Opens one at the server's event "show_webview". What comes behind that waits until it is closed.
class WebViewWindowManager : public Scoped {
 public:
  WebViewWindowManager(net::EventHandleMethodMap& events, GameObjectFactory& objects);
};

}  // namespace tidewheel::shell
