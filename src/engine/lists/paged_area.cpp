/*
 * Turns the end of a drag into a scroll to a whole page. `_goal` is the page it heads for and
 * `_page` the one last reported, so turns count from the first while listeners hear of the second.
 * LateUpdate brings both up to date once the base class has had its turn.
 */
#include "engine/lists/paged_area.h"

namespace tidewheel {
namespace {

constexpr float flick = 200;                            // units a second
constexpr float turningPull = 0.25f;                    // pages
constexpr float quickest = 0.15f, slowestTurn = 0.35f;  // seconds for what is left of a page

}  // namespace

int PagedArea::PageCount() const {
  float view = ViewSize();
  return view > 0 ? std::max(1, static_cast<int>(std::lround(ContentSize() / view))) : 1;
}

int PagedArea::Page() const {
  float view = ViewSize();
  return view > 0 ? std::clamp(static_cast<int>(std::lround(Position() / view)), 0, PageCount() - 1) : 0;
}

Tween PagedArea::ScrollToPage(int page, double seconds) {
  _goal = std::clamp(page, 0, PageCount() - 1);
  return ScrollTo(static_cast<float>(_goal) * ViewSize(), seconds);
}

void PagedArea::LetGo(float speed) {
  float at = Position() / ViewSize();
  int page = Page();
  // A drag that still rounds to the goal may turn the page too: from page 2, letting go at 2.3
  // leads to 3.
  if (float pulled = at - static_cast<float>(_goal); page == _goal && std::abs(pulled) > turningPull) {
    page += pulled > 0 ? 1 : -1;
  }
  // A flick goes to the next whole page its way: at 2.3 that is 3 forwards and 2 backwards.
  if (speed > flick) page = static_cast<int>(std::floor(at)) + 1;
  if (speed < -flick) page = static_cast<int>(std::ceil(at)) - 1;
  page = std::clamp(page, 0, PageCount() - 1);
  // It goes on as fast as the finger was.
  float way = std::abs(static_cast<float>(page) - at) * ViewSize();
  // Slowing evenly to a stop takes twice the way divided by the speed: 300 units at 2000 take 0.3
  // seconds.
  ScrollToPage(page, std::clamp(2 * way / std::max(1.f, std::abs(speed)), quickest, slowestTurn));
}

void PagedArea::LateUpdate() {
  ScrollArea::LateUpdate();
  // Pages begin elsewhere once the view has another length, so the goal is kept and the position
  // follows it.
  if (std::exchange(_view, ViewSize()) != ViewSize()) {
    SetPosition(static_cast<float>(_goal) * ViewSize());
  } else if (!IsScrolling()) {
    _goal = Page();
  }
  if (int page = Page(); std::exchange(_page, page) != page) pageChanged.Raise(page);
}

}  // namespace tidewheel
