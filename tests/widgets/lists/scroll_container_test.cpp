/*
 * Checks a scrolling list that holds each number once and asks for more when it is pulled past an
 * end. Line keeps the number given to its cell, so that Shown can read back what is in view. A
 * test pulls as a player would, watches OnRequestData and answers with HandleNewData. RequestedEnd
 * tells where the answer belongs; with no request open, new items go to the back.
 */
#include "widgets/lists/scroll_container.h"

#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

using testing::ElementsAre;

class Line : public Component {
 public:
  void SetData(int number) { data = number; }
  int data = 0;
  BOOST_DESCRIBE_CLASS(Line, (Component), (), (), ())
};
class Lines : public ScrollContainer<Line> {
  BOOST_DESCRIBE_CLASS(Lines, (ScrollContainer), (), (), ())
};

class ScrollContainerTest : public WidgetsTest {
 protected:
  // Five lines fit into the view.
  ScrollContainerTest() {
    // The scene names both components, so they have to be registered before it is loaded.
    types.Add<Line, Lines>();
    // The cell is stretched over its parent less 80 units of height: 100 - 80 = 20, a fifth of the
    // view.
    Load(Box(
        "List", {0, 0, 300, 100},
        R"(,"Image":{},"Mask":{},"RecyclingList":{"pullLength":20},"widgets.Lines":{"scroller":".","cellView":"Line"})" +
            Children(R"({"name":"Line","anchors":[[0,0],[1,1]],"size":[0,-80],"widgets.Line":{}})")));
    lines = Get<Lines>("List");
    list = Get<RecyclingList>("List");
  }
  std::vector<int> Shown() {
    loop.Frame(0.01);
    std::vector<int> shown;
    // The test for i >= 0 keeps CellAt from being asked for a negative cell when nothing is shown.
    for (int i = list->FirstShown(); i <= list->LastShown() && i >= 0; ++i) {
      shown.push_back(list->CellAt(i)->Get<Line>()->data);
    }
    return shown;
  }
  void Pull(float way) {
    // A positive way pulls past the start, a negative one past the end. Beginning near the
    // opposite edge keeps a long swipe inside the list: 90 - 85 = 5.
    Swipe({100, way > 0 ? 90.f : 10.f}, {0, -way}, 10, 10);
    Settle(*list);
  }

  Ref<Lines> lines;
  Ref<RecyclingList> list;
};

TEST_F(ScrollContainerTest, HoldsEachItemOnce) {
  lines->Set({1, 2, 3});
  // Only the first 4 is new.
  lines->AddRange({3, 4, 4, 1});
  lines->Add(2);
  EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4));
  lines->Remove({4, 1, 7});
  EXPECT_THAT(Shown(), ElementsAre(2, 3));
  lines->Clear();
  EXPECT_THAT(Shown(), ElementsAre());
}

TEST_F(ScrollContainerTest, DataComeInWhereTheyWereAskedFor) {
  lines->Set({10, 11, 12, 13, 14, 15, 16, 17});
  std::vector<std::pair<int, int>> asked;
  lines->OnRequestData().Subscribe([&](int from, int count) { asked.push_back({from, count}); }).EndWith(all);
  // This swipe is too short to ask for data, although it is longer than the pullLength of 20.
  Pull(30);
  EXPECT_THAT(asked, ElementsAre());

  Pull(85);
  EXPECT_THAT(asked, ElementsAre(std::pair(0, 10)));
  EXPECT_EQ(lines->RequestedEnd(), ScrollEnd::Start);
  loop.Advance(3);  // the answer takes its time
  lines->HandleNewData({3, 4, 5, 6, 7, 8, 9});
  EXPECT_THAT(lines->Data(), ElementsAre(3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17));
  // The view stands on the new items next to the old first one, 10, and not at the top of the
  // list.
  EXPECT_THAT(Shown(), ElementsAre(5, 6, 7, 8, 9));

  list->SetFraction(1);
  Pull(-85);
  EXPECT_EQ(asked.size(), 2);
  lines->HandleNewData({18, 19, 20, 21, 22, 23});
  EXPECT_THAT(Shown(), ElementsAre(18, 19, 20, 21, 22));
  EXPECT_EQ(lines->RequestedEnd(), std::nullopt);

  // There is no more; the player has gone on meanwhile.
  list->SetFraction(1);
  Pull(-85);
  // The data begin with 3 by now, so cell 3 holds 6. The empty answer must leave the view there.
  list->ScrollToCell(3);
  lines->HandleNewData({});
  EXPECT_THAT(Shown(), ElementsAre(6, 7, 8, 9, 10));
}

TEST_F(ScrollContainerTest, OnlyWhatIsStillAskedForComesFirst) {
  lines->Set({10, 11, 12, 13, 14, 15, 16});
  Pull(85);  // nobody hears of it
  lines->HandleNewData({17});
  EXPECT_THAT(lines->Data(), ElementsAre(10, 11, 12, 13, 14, 15, 16, 17));

  int asked = 0;
  lines->OnRequestData().Subscribe([&] { ++asked; }).EndWith(all);
  list->SetFraction(0);
  Pull(85);
  // Set drops the request made at the start, so 27 goes to the back.
  lines->Set({20, 21, 22, 23, 24, 25, 26});
  lines->HandleNewData({27});
  EXPECT_THAT(lines->Data(), ElementsAre(20, 21, 22, 23, 24, 25, 26, 27));

  list->SetFraction(0);
  Pull(85);
  list->SetFraction(1);
  // The second pull is not told to the subscriber, and 19 still goes to the front, where the first
  // pull asked for it. Once that is answered, a pull can ask again.
  Pull(-85);  // the answer to the first is still on its way
  EXPECT_EQ(asked, 2);
  lines->HandleNewData({19});
  EXPECT_THAT(lines->Data(), ElementsAre(19, 20, 21, 22, 23, 24, 25, 26, 27));
  list->SetFraction(1);
  Pull(-85);
  EXPECT_EQ(asked, 3);
  EXPECT_EQ(lines->RequestedEnd(), ScrollEnd::End);
}

}  // namespace
}  // namespace tidewheel::widgets
