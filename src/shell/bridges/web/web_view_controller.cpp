/*
 * Shows an explanatory page at the press of a button. A page with an area of its own loads at the
 * start, a full-screen one only when it is first opened.
 */
#include "shell/bridges/web/web_view_controller.h"

namespace tidewheel::shell {

void WebViewController::Started() {
  auto open = [this] {
    if (!HasPage()) Load();
    Show(true);
  };
  _openBtn->Clicked().Subscribe(open).EndWith(*this);
  if (!IsFullScreen()) Load();
}

void WebViewController::Load() {
  WebPageView::Load(_isPayTable ? _webViewUrlMgr->GetGamePayTableUrl()
                                : _webViewUrlMgr->GetWebUrl(_urlAgr, "tutorials"));
}

void WebViewController::PageFailed(const std::string& error) {
  WebPageView::PageFailed(error);
  GetObject().Destroy();
}

}  // namespace tidewheel::shell
