#pragma once

#include "engine/controls/button.h"
#include "shell/bridges/web/web_page_view.h"
#include "shell/bridges/web/web_view_url_mgr.h"

namespace tidewheel::shell {

// The pay table of a game, or another page that explains it, behind a button. Goes when it can't be had.
class WebViewController : public WebPageView {
 private:
  void Started() override;
  void Load();
  void PageFailed(const std::string& error) override;

  Ref<Button> _openBtn;
  bool _isPayTable = false;
  std::string _urlAgr;  // the page, when it is no pay table
  Injected<WebViewUrlMgr> _webViewUrlMgr;

  BOOST_DESCRIBE_CLASS(WebViewController, (WebPageView), (), (),
                       (_openBtn, _isPayTable, _urlAgr, _webViewUrlMgr))
};

}  // namespace tidewheel::shell
