/*
 * Opens a window with a web page at the server's event, and replaces its loader by the page or by
 * a failure mark. Started builds the address from the path, so SetArgs has to come before it.
 */
#include "shell/bridges/web/web_view_window.h"

namespace tidewheel::shell {
namespace {

struct ShowWebViewData {
  std::string resource, path;  // the template of the window, and the page
};
BOOST_DESCRIBE_STRUCT(ShowWebViewData, (), (resource, path))

}  // namespace

void WebViewWindow::Started() {
  _failure->SetActive(false);
  _loader->SetActive(true);
  Load(_webViewUrlMgr->GetWebUrl(_urlPath));
}

void WebViewWindow::PageFinished() {
  _loader->SetActive(false);
  Show(false);
}

void WebViewWindow::PageFailed(const std::string& error) {
  WebPageView::PageFailed(error);
  _loader->SetActive(false);
  _failure->SetActive(true);
}

WebViewWindowManager::WebViewWindowManager(net::EventHandleMethodMap& events, GameObjectFactory& objects) {
  auto show = [&objects](const ShowWebViewData& data) {
    // Checked ahead of the window, so that none opens for an event without a path.
    if (data.path.empty()) throw std::invalid_argument("there is no path to a page");
    // The inner lambda holds its own copy of the data and doesn't depend on how long the event's
    // lives.
    return objects.ShowCoveringTaskAsync<WebViewWindow>(
        data.resource, [=](WebViewWindow& window) { window.SetArgs(data.path); },
        net::SystemStatus::Type::None);
  };
  events.Register("show_webview", {*this, show});
}

}  // namespace tidewheel::shell
