/*
 * Makes each child as wide as the view, keeps a dot for each page and turns the pages by a timer.
 * CountChanged brings the dots in line with the children, and from then on their number stands for
 * the number of pages in Wait, Turn and Mark. A drag ends the timer, and its end starts a new one.
 */
#include "shell/lobby/nodes/lobby_container_page_view.h"

#include "engine/object/world.h"
#include "engine/stream/timers.h"

namespace tidewheel::shell {
namespace {

constexpr double pageSeconds = 10;

}  // namespace

void LobbyContainerPageView::Created() {
  pageIndicatorPrefab->GetObject().SetActive(false);
  pages->PageChanged().Subscribe([this](int page) { Mark(page); }).EndWith(*this);
  pages->DragStarted().Subscribe([this] { _turning.End(); }).EndWith(*this);
  pages->DragFinished().Subscribe([this] { Wait(); }).EndWith(*this);
}

void LobbyContainerPageView::Started() {
  if (!node.empty()) SetName(node);
}

void LobbyContainerPageView::CountChanged(int count) {
  for (Object* page : pages->Content()->Children()) page->SetSize({pages->ViewSize(), page->Size().y});
  int dots = count > 1 ? count : 0;
  // A single page leaves drags to the list around it.
  if (dots == 0) pages->SetPosition(0);
  pages->SetOn(dots > 0);
  for (; std::ssize(_dots) > dots; _dots.pop_back()) _dots.back()->GetObject().Destroy();
  while (std::ssize(_dots) < dots) {
    Toggle& dot = World::Get().Copy(*pageIndicatorPrefab, pageIndicatorPrefab->GetObject().Parent());
    dot.GetObject().SetActive(true);
    _dots.push_back(dot);
  }
  Mark(pages->Page());
  Wait();
}

void LobbyContainerPageView::Wait() {
  // Puts a new wait in place of the one before, so calls from several places don't add up to
  // several timers.
  _turning = _dots.empty() ? Subscription() : After(pageSeconds).Subscribe(*this, [this] { Turn(); });
}

void LobbyContainerPageView::Turn() {
  // Wait sets the timer only when there are dots, thus at least two, so last is 1 or more and can
  // divide. With three pages the order is 0, 1, 2, 1, 0.
  int page = pages->Page(), last = static_cast<int>(_dots.size()) - 1;
  if (page <= 0) _step = 1;
  if (page >= last) _step = -1;
  pages->ScrollToPage(page + _step, 1.0 / last);
  Wait();
}

void LobbyContainerPageView::Mark(int page) {
  for (int i = 0; i < std::ssize(_dots); ++i) _dots[i]->SetStatus(i == page);
}

}  // namespace tidewheel::shell
