/*
 * Keeps a web page laid over an object, or over the whole screen. LateUpdate follows the object
 * and tells the page only of changes; with no page it does nothing, nor do Show and Hide.
 */
#include "shell/bridges/web/web_page_view.h"

#include "engine/base/log.h"
#include "engine/ui/stage.h"

namespace tidewheel::shell {

void WebPageView::Load(const std::string& url) {
  _url = url;
  // Forgets the earlier page's frame, so that LateUpdate below gives the new page its own before
  // it loads.
  _frame = {};
  _page = _webViews->Open(*this);
  LateUpdate();
  _page->Load(url);
}

void WebPageView::Show(bool slides) {
  if (_page) _page->Show(slides);
}

void WebPageView::Hide() {
  if (_page) _page->Hide();
}

void WebPageView::LateUpdate() {
  if (!_page) return;
  Stage& stage = Stage::Get();
  Vector2 screen = stage.GetScreen().Size().Current();
  Rect frame = _rectTransform ? stage.ViewOf(*_rectTransform).ToScreen(*_rectTransform)
                              : Rect{0, 0, screen.x, screen.y};
  if (frame != _frame) _page->SetFrame(_frame = frame);
}

void WebPageView::PageFailed(const std::string& error) {
  LogWarning(LogName(), "web view error ===>{} error message===>{}", _url, error);
}

}  // namespace tidewheel::shell
