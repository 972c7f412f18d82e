#pragma once

#include "engine/controls/button.h"
#include "engine/platform/preferences.h"
#include "shell/bridges/web/web_page_view.h"
#include "shell/bridges/web/web_view_url_mgr.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::shell {

// The latest results of a game, behind a button. There is none where the server has switched it off.
class ChartWebView : public WebPageView {
 private:
  void Started() override;
  void OnOpen();
  void OnClose();
  void ShowState();

  void PageStarted() override;
  void PageFailed(const std::string& error) override;
  void PageCloseAsked() override { OnClose(); }

  bool showTipsOnStart = false;
  Ref<Object> loadingIndicator;
  Ref<Button> btnOpen, btnClose;
  Injected<WebViewUrlMgr> _webViewUrlMgr;
  Injected<Preferences> _preferences;
  Injected<widgets::ToolTip::Factory> _toolTip;
  bool _hasStarted = false, _isOpen = false;

  BOOST_DESCRIBE_CLASS(ChartWebView, (WebPageView), (), (),
                       (showTipsOnStart, loadingIndicator, btnOpen, btnClose, _webViewUrlMgr, _preferences,
                        _toolTip))
};

}  // namespace tidewheel::shell
