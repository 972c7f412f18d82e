/*
 * Drives a paged area and a scroll bar with simulated fingers, wheel and taps. The first test
 * starts each case on a given page, acts, waits until nothing scrolls and then compares the
 * position, the page and the last page told to subscribers. The second reads the handle's place on
 * the screen after the area was moved, and the area's position after the handle was.
 */
#include "engine/lists/paged_area.h"

#include "engine/lists/scroll_bar.h"
#include "tests/engine/lists/lists.h"

namespace tidewheel {
namespace {

TEST_F(ListsTest, PagesComeToRestWhole) {
  // Four of 200 units.
  Load(Box("Help", {0, 0, 200, 100},
           R"(,"Image":{},"PagedArea":{"content":"Pages","horizontal":true})" +
               Children(Box("Pages", {0, 0, 800, 100}))));
  auto& help = Get<PagedArea>("Help");
  std::vector<int> told;
  help.PageChanged().Subscribe([&](int page) { told.push_back(page); }).EndWith(all);
  struct {
    const char* what;
    int from;
    std::function<void()> act;
    int page;
  } cases[] = {
      {"a short flick", 1,
       [&] {
         // 25 units are far less than a quarter of a page; the speed of the three frames turns it.
         Swipe({100, 50}, {-25, 0}, 3);
       },
       2},
      {"back", 1,
       [&] {
         Swipe({100, 50}, {25, 0}, 3);
       },
       0},
      {"beyond the last", 3,
       [&] {
         Swipe({100, 50}, {-25, 0}, 3);
       },
       3},
      {"a slow drag by less than a quarter", 1,
       [&] {
         // The quarter is 50 units, so 45 fall back and the 65 of the next case turn the page. The
         // 10 frames of rest before lifting take away the speed, so that the distance alone
         // decides.
         Swipe({190, 50}, {-45, 0}, 30, 10);
       },
       1},
      {"by more", 1,
       [&] {
         Swipe({190, 50}, {-65, 0}, 30, 10);
       },
       2},
      {"the wheel", 1,
       [&] {
         // The second notch comes while the first page is still turning and must count from the
         // page aimed at.
         for (int i = 0; i < 2; ++i) Do({.type = Type::Wheel, .position = {100, 50}, .wheel = {0, -1}});
       },
       3},
      {"a tap while it turns", 0,
       [&] {
         help.ScrollToPage(2);
         Frames(5);
         Tap({100, 50});
       },
       2},
      {"code", 0, [&] { help.ScrollToPage(99); }, 3},
      {"a window of another width", 2,
       [&] {
         help.GetObject().SetSize({100, 100});
         Frames(2);
         // Page 2 now begins at 2 * 100; after the window has grown again, it is at 400.
         EXPECT_EQ(help.Position(), 200);
         help.GetObject().SetSize({200, 100});
         Frames(2);
       },
       2},
  };
  for (auto& c : cases) {
    help.ScrollToPage(c.from, 0);
    Frames(2);
    // Getting to the first page may have told of changes, too; only those of the act count.
    told.clear();
    c.act();
    Settle(help);
    EXPECT_EQ(help.Position(), static_cast<float>(c.page) * 200) << c.what;
    EXPECT_EQ(help.Page(), c.page) << c.what;
    // Nothing told means that the page has not changed, so it must still be the one started from.
    EXPECT_EQ(told.empty() ? c.from : told.back(), c.page) << c.what;
  }
}

TEST_F(ListsTest, ABarShowsAndMovesWhatIsInView) {
  Load(Box("Rules", {0, 0, 200, 100},
           R"(,"Image":{},"ScrollArea":{"content":"Text"})" + Children(Box("Text", {0, 0, 200, 400}))) +
       "," +
       Box("Bar", {200, 0, 10, 100},
           R"(,"Image":{},"ScrollBar":{"area":"Rules","handle":"Handle","shortest":10})" +
               Children(Box("Handle", {0, 0, 10, 10}))));
  auto& rules = Get<ScrollArea>("Rules");
  auto handle = [this] {
    Frames(1);
    // On the screen y grows upwards, so the handle's y is its lower edge.
    Rect box = stage.ViewOf(Find("Handle")).ToScreen(Find("Handle"));
    return std::pair(std::lround(box.y), std::lround(box.height));
  };
  // 100 of 400 units are in view, so the handle takes a quarter of the bar's 100 and lies at its
  // top, from 75 to 100.
  EXPECT_EQ(handle(), std::pair(75L, 25L));
  rules.SetFraction(1);
  EXPECT_EQ(handle(), std::pair(0L, 25L));

  // Taken at 20 while it covers 0 to 25. The finger goes up by 40 in all, and so does the handle;
  // its middle does not jump to the finger.
  Press({205, 20});
  Move({205, 50});
  Move({205, 60});
  EXPECT_EQ(handle(), std::pair(40L, 25L)) << "held where it was taken";
  Release({205, 500});
  EXPECT_EQ(rules.Position(), 0);
  // The handle's middle goes to 50, so it covers 37.5 to 62.5, half of the 75 units it can move.
  Tap({205, 50});
  EXPECT_FLOAT_EQ(rules.Fraction(), 0.5f) << "a tap beside the handle brings it there";

  rules.Content()->SetSize({200, 80});
  Frames(1);
  EXPECT_FALSE(Get<ScrollBar>("Bar").GetObject().FindChild("Handle")->IsActive()) << "all is in view";
  // In proportion the handle would be 0.1 units high; "shortest" makes it 10.
  rules.Content()->SetSize({200, 100'000});
  Settle(rules);
  Frames(1);
  EXPECT_EQ(handle(), std::pair(90L, 10L)) << "never too short to be taken";
}

}  // namespace
}  // namespace tidewheel
