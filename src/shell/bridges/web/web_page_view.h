#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "shell/bridges/web/web_view.h"

namespace tidewheel::shell {

// Base of views with a web page.
class WebPageView : public Component, protected IWebViewListener {
 protected:
  bool IsFullScreen() const { return !_rectTransform; }
  // In place of the page before. It stays hidden until Show.
  void Load(const std::string& url);
  bool HasPage() const { return _page != nullptr; }
  void Show(bool slides);
  void Hide();
  void Forget() { _page.reset(); }

  void LateUpdate() override;
  void Destroyed() override { Forget(); }

  void PageStarted() override {}
  void PageFinished() override {}
  void PageFailed(const std::string& error) override;
  void PageCloseAsked() override { Hide(); }

 private:
  Ref<Object> _rectTransform;  // the page covers it, or the whole screen when it is none
  Injected<IWebViews> _webViews;
  std::unique_ptr<IWebView> _page;
  std::string _url;
  Rect _frame;

  BOOST_DESCRIBE_CLASS(WebPageView, (Component), (), (), (_rectTransform, _webViews))
};

}  // namespace tidewheel::shell
