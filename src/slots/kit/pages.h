#pragma once

#include "engine/controls/button.h"
#include "engine/lists/scroll_area.h"
#include "engine/ui/graphics/image.h"
#include "slots/legacy/scenery/showing.h"

// Pages that the player turns: the pays and rules of a title.
namespace tidewheel::legacy {

// Shows one of its pages; behind the last comes the first.
class PageView : public Component {
 public:
  void SetPage(int index);
  void Turn(int count) { SetPage(_current + count); }

 protected:
  void Started() override;

  Ref<Button> next, previous;  // each may be missing
  Objects pages;
  std::vector<Ref<Image>> pageIndicators;  // a mark for each page, or none
  Sprite pageSelected, pageUnselected;

 private:
  int _current = 0;

  BOOST_DESCRIBE_CLASS(PageView, (Component), (SetPage),
                       (next, previous, pages, pageIndicators, pageSelected, pageUnselected), ())
};

// The same on a panel that opens, at the page where it was closed. Its own object stays shown.
class Paytable : public PageView {
 public:
  static void Show();  // the one that started last
  void Close() { SetActive(content, false); }

 private:
  void Started() override;

  Ref<Object> content;
  Ref<Button> btnClose;
  static inline Ref<Paytable> _instance;

  BOOST_DESCRIBE_CLASS(Paytable, (PageView), (Close), (), (content, btnClose))
};

// On a button: opens the paytable.
class PaytableEntrance : public Component {
  void Started() override;

  BOOST_DESCRIBE_CLASS(PaytableEntrance, (Component), (), (), ())
};

// Scrolls from page to page: the children of the area's content that are shown when it starts.
class PageScrollView : public Component {
 public:
  void SetCurrentPageIndex(int index);  // marks it
  Task<> ScrollToPage(int index);

 private:
  void Started() override;
  void AllowTurning(bool isAllowed);

  Ref<Button> next, previous;
  Ref<ScrollArea> scrollRect;
  std::vector<Ref<Image>> indicators;
  Sprite normal, current;
  int _count = 0, _current = 0;

  BOOST_DESCRIBE_CLASS(PageScrollView, (Component), (), (),
                       (next, previous, scrollRect, indicators, normal, current))
};

}  // namespace tidewheel::legacy
