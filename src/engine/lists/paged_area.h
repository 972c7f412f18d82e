#pragma once

#include "engine/lists/scroll_area.h"

namespace tidewheel {

// A scroll area that comes to rest at whole pages, each as long as the view. A flick, a drag of more than a
// quarter of a page, or a notch of the wheel turns one.
class PagedArea : public ScrollArea {
 public:
  int PageCount() const;
  // The one that is most in view.
  int Page() const;
  // The nearest, if there is no such page.
  Tween ScrollToPage(int page, double seconds = 0.3);
  void TurnPages(int count) { ScrollToPage(_goal + count); }

  SceneEvent<int>& PageChanged() { return pageChanged; }

  // A page that is being turned is taken up by a drag only.
  bool Touched(const PointerEvent&) override { return IsScrolling(); }

 protected:
  void LateUpdate() override;
  void LetGo(float speed) override;
  void Roll(float notches) override { TurnPages(notches > 0 ? 1 : -1); }

 private:
  SceneEvent<int> pageChanged;

  int _page = 0, _goal = 0;
  float _view = 0;

  BOOST_DESCRIBE_CLASS(PagedArea, (ScrollArea), (TurnPages), (), (pageChanged))
};

}  // namespace tidewheel
