/*
 * Keeps the way as a stack whose last page is the open one. Open and Back change the stack first,
 * then Show closes the page before and opens the last.
 */
#include "widgets/windows/page_navigator.h"

#include <algorithm>

namespace tidewheel::widgets {

void PageNavigator::Open(std::string_view name, const Json& arguments) {
  auto isNamed = [name](const Ref<IPage>& page) { return page && page->Name() == name; };
  auto stacked = std::ranges::find_if(_stackedPages, isNamed);
  if (stacked != _stackedPages.end()) {
    // On the way A, B, C, opening A leaves just A. Opening C again leaves the way as it is, but
    // closes and reopens the page.
    _stackedPages.erase(stacked + 1, _stackedPages.end());
  } else {
    auto page = std::ranges::find_if(_pages, isNamed);
    if (page == _pages.end()) return;
    _stackedPages.push_back(*page);
  }
  Show(arguments);
}

void PageNavigator::Back() {
  if (_stackedPages.size() <= 1) return;
  _stackedPages.pop_back();
  Show({});
}

void PageNavigator::Reset() {
  // _currentPage is kept, so that the next Show can still close it.
  _stackedPages.clear();
  _count.Set(0);
}

void PageNavigator::Show(const Json& arguments) {
  // The stack must not be empty here: Open leaves at least the named page on it, and Back at least
  // the first.
  Ref<IPage> page = _stackedPages.back(), before = std::exchange(_currentPage, page);
  _count.Set(static_cast<int>(_stackedPages.size()));
  if (before) before->Close();
  // Whoever was told of it may have gone on already.
  if (page && page == _currentPage) page->Open(arguments);
}

}  // namespace tidewheel::widgets
