/*
 * Turns pages with a pair of buttons, either by showing one object at a time or by scrolling an
 * area. Both views share OnTurn for the buttons and MarkPage for the marks. PageView wraps round
 * at its ends, while PageScrollView stops there by switching its buttons off.
 */
#include "slots/kit/pages.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/tween/value.h"

namespace tidewheel::legacy {
namespace {

void MarkPage(const std::vector<Ref<Image>>& marks, int page, const Sprite& current, const Sprite& other) {
  for (int i = 0; i < std::ssize(marks); ++i) marks[i]->SetSprite(i == page ? current : other);
}

void OnTurn(Component& view, const Ref<Button>& previous, const Ref<Button>& next,
            std::function<void(int)> turn) {
  if (previous) previous->Clicked().Subscribe([turn] { turn(-1); }).EndWith(view);
  if (next) next->Clicked().Subscribe([turn] { turn(1); }).EndWith(view);
}

}  // namespace

void PageView::Started() {
  OnTurn(*this, previous, next, [this](int count) { Turn(count); });
  SetPage(0);
}

void PageView::SetPage(int index) {
  auto count = static_cast<int>(pages.size());
  if (count == 0) return;
  // The second modulo is for negative indexes: with four pages, -1 gives -1, then 3, and 3 stays;
  // 4 gives 0. A count of zero has to be gone by here.
  _current = (index % count + count) % count;
  for (int i = 0; i < count; ++i) pages[i]->SetActive(i == _current);
  MarkPage(pageIndicators, _current, pageSelected, pageUnselected);
}

void Paytable::Started() {
  _instance = this;
  if (btnClose) btnClose->Clicked().Subscribe([this] { Close(); }).EndWith(*this);
  PageView::Started();
  // Last, so that the page is set up and the panel still begins closed.
  Close();
}

void Paytable::Show() {
  if (!_instance || !_instance->content) return LogError("Paytable", "No instance found");
  _instance->content->SetActive(true);
}

void PaytableEntrance::Started() {
  GetObject().GetNeeded<Button>().Clicked().Subscribe([] { Paytable::Show(); }).EndWith(*this);
}

void PageScrollView::Started() {
  // Counted once: children shown or hidden later don't change the number of pages.
  _count = static_cast<int>(std::ranges::count_if(scrollRect->Content()->Children(), &Object::IsActive));
  bool hasMore = _count > 1;
  for (const Ref<Button>& each : {next, previous}) each->GetObject().SetActive(hasMore);
  for (int i = 0; i < std::ssize(indicators); ++i)
    indicators[i]->GetObject().SetActive(hasMore && i < _count);
  OnTurn(*this, previous, next, [this](int count) { ScrollToPage(_current + count).Forget(); });
  SetCurrentPageIndex(0);
  AllowTurning(true);
}

void PageScrollView::SetCurrentPageIndex(int index) {
  _current = index;
  MarkPage(indicators, index, current, normal);
}

Task<> PageScrollView::ScrollToPage(int index) {
  // With one page the fraction below would divide by zero.
  if (_count < 2) co_return;
  AllowTurning(false);
  // Pages lie evenly from 0 to 1: of five, index 2 goes to 2 / 4 = 0.5.
  Tween scroll = TweenValue<float>(
      scrollRect, [area = scrollRect] { return area->Fraction(); },
      [area = scrollRect](float part) { area->SetFraction(part); },
      static_cast<float>(index) / static_cast<float>(_count - 1), 0.5);
  co_await Seconds(0.3);
  SetCurrentPageIndex(index);
  co_await scroll;
  // Only now, since a turn during the scroll would start a second one. It reads the new _current,
  // so next stays off on the last page.
  AllowTurning(true);
}

void PageScrollView::AllowTurning(bool isAllowed) {
  next->SetInteractable(isAllowed && _current < _count - 1);
  previous->SetInteractable(isAllowed && _current > 0);
}

}  // namespace tidewheel::legacy
