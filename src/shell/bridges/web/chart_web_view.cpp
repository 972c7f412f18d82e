/*
 * Loads the game's chart page unseen at the start and shows it once the player has opened it and
 * the page has started, in whichever order the two come. Both set a flag and meet in ShowState,
 * which shows the indicator while only the opening has happened.
 */
#include "shell/bridges/web/chart_web_view.h"

#include "core/text/localize_manager.h"

namespace tidewheel::shell {

void ChartWebView::Started() {
  loadingIndicator->SetActive(false);
  // A stored 0 hides the button before anything is loaded or subscribed.
  if (_preferences->GetInteger("trend_chart") == 0) return btnOpen->GetObject().SetActive(false);
  Load(_webViewUrlMgr->GetGameChartUrl());
  btnOpen->Clicked().Subscribe([this] { OnOpen(); }).EndWith(*this);
  btnClose->Clicked().Subscribe([this] { OnClose(); }).EndWith(*this);
  if (showTipsOnStart) {
    _toolTip->Create(widgets::TipType::LeftDown)
        .Render(core::Localized("Widgets/stat_button_notify"), btnOpen->GetObject(), 3.5);
  }
}

void ChartWebView::OnOpen() {
  if (std::exchange(_isOpen, true)) return;
  if (!HasPage()) Load(_webViewUrlMgr->GetGameChartUrl());
  ShowState();
}

void ChartWebView::OnClose() {
  _isOpen = false;
  Hide();
  ShowState();
}

void ChartWebView::ShowState() {
  loadingIndicator->SetActive(_isOpen && !_hasStarted);
  if (_isOpen && _hasStarted) Show(true);
}

void ChartWebView::PageStarted() {
  if (!std::exchange(_hasStarted, true)) ShowState();
}

void ChartWebView::PageFailed(const std::string& error) {
  WebPageView::PageFailed(error);
  // Without a page, the next OnOpen loads it anew.
  Forget();
  _hasStarted = _isOpen = false;
  ShowState();
}

}  // namespace tidewheel::shell
