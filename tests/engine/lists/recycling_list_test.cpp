/*
 * Checks a list that makes cells only for what is in view and uses them again. The list asks its
 * source, Numbers, for the count, the sizes and the filled cells; the tests change the numbers
 * first and then tell the list by Inserted, Removed or Reload, as it does not watch them itself.
 * Shown writes down what is in view with its distance from the top, and the source counts how many
 * cells it had to fill. The last test mixes all of this at random and checks the same rules after
 * each step.
 */
#include "engine/lists/recycling_list.h"

#include <random>

#include "engine/inject/injected.h"

#include "tests/engine/lists/lists.h"

namespace tidewheel {
namespace {

class Row : public Component {
 public:
  // Comes from the "#" bound in the fixture, so a cell whose data lacks it was made from its
  // template without injection.
  Injected<std::string> greeting;
  std::string data;
  BOOST_DESCRIBE_CLASS(Row, (Component), (), (), (greeting))
};

// Numbers; those of a hundred are long ones, with a template of their own.
class Numbers : public Component, public IListSource {
 public:
  std::vector<int> numbers;
  // Counts the calls of GetCellView, which shows whether a change filled more cells than it had
  // to.
  int filled = 0;

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(numbers.size()); }
  float GetCellViewSize(RecyclingList&, int index) override { return IsLong(index) ? 40 : 20; }
  Object& GetCellView(RecyclingList& list, int index) override {
    ++filled;
    // The size and the template both hang on IsLong and have to agree, so a number that becomes
    // long or short calls for a Reload.
    Object& cell = list.GetCell(IsLong(index) ? *head : *row);
    cell.Get<Row>()->data = fmt::format("{}{}", *cell.Get<Row>()->greeting, numbers[index]);
    return cell;
  }

  bool IsLong(int index) const { return numbers[index] % 100 == 0; }

 private:
  Ref<Object> row, head;
  BOOST_DESCRIBE_CLASS(Numbers, (Component), (), (), (row, head))
};

class RecyclingListTest : public ListsTest {
 protected:
  RecyclingListTest() {
    types.Add<Numbers, Row>();
    // Bound before Show loads the rows that want the text.
    app.BindValue(std::string("#"));
  }
  // A view of 100 units.
  void Show(int count, const std::string& fields = "") {
    Load(Box("List", {0, 0, 300, 100},
             R"(,"Image":{},"Mask":{},"RecyclingList":{)" + fields +
                 R"(},"Numbers":{"row":"Row","head":"Head"})" +
                 Children(R"({"name":"Row","active":false,"anchors":[[0,0],[1,1]],"Row":{},"Image":{}},)"
                          R"({"name":"Head","active":false,"anchors":[[0,0],[1,1]],"Row":{},"Image":{}})")));
    list = Get<RecyclingList>("List");
    source = Get<Numbers>("List");
    // The cell at index i shows i + 1, so index 50 reads #51.
    for (int i = 1; i <= count; ++i) source->numbers.push_back(i);
    list->SetSource(source.Get());
  }
  // What is in view, each with its distance from the top.
  std::string Shown() {
    std::string shown;
    // The first index can be negative when nothing is in view; the last one then ends the loop at
    // once.
    for (int i = std::max(list->FirstShown(), 0); i <= list->LastShown(); ++i) {
      Object& cell = *list->CellAt(i);
      // Takes the middle of the cell's upper edge into the list's space, where y grows upwards and
      // the top of the view lies at 100.
      Vector3 at = list->GetObject().PointToLocal(cell.PointToWorld({0, cell.LocalRect().height / 2}));
      EXPECT_TRUE(cell.IsActiveInTree());
      shown +=
          fmt::format("{}{}@{}", shown.empty() ? "" : " ", cell.Get<Row>()->data, std::lround(100 - at.y));
    }
    return shown;
  }

  Ref<RecyclingList> list;
  Ref<Numbers> source;
};

TEST_F(RecyclingListTest, UsesItsCellsAgain) {
  Show(500);
  EXPECT_EQ(Shown(), "#1@0 #2@20 #3@40 #4@60 #5@80");
  // Counted after the first view is filled, so whatever the swipe adds is seen below.
  size_t objects = world.ObjectCount();
  Swipe({100, 10}, {0, 70}, 3);
  while (list->IsScrolling()) {
    Frames(1);
    // Checked in each frame on the way: a cell used again without being filled would still show
    // the number of its former place.
    int first = list->FirstShown();
    EXPECT_EQ(list->CellAt(first)->Get<Row>()->data, fmt::format("#{}", first + 1));
  }
  EXPECT_GT(list->FirstShown(), 30);
  EXPECT_LE(world.ObjectCount(), objects + 2) << "one more is in view when the first is cut";
}

TEST_F(RecyclingListTest, WhatIsInViewKeepsItsPlace) {
  // Makes the iterator when it is called, since inserting may make older ones invalid.
  auto at = [this](int index) { return source->numbers.begin() + index; };
  struct {
    const char* what;
    std::function<void()> change;
    const char* shown;
    int filled;
  } cases[] = {
      {"more before it",
       [&] {
         // The three new cells take 60 units before the view. The position has to grow by as much,
         // and no cell is filled again.
         source->numbers.insert(at(0), {-3, -2, -1});
         list->Inserted(0, 3);
       },
       "#96@-10 #97@10 #98@30 #99@50 #100@70", 0},
      {"more within it",
       [&] {
         // Index 97 is #98, in the middle of the view: what lies above stays, what lies below goes
         // down by 20, and only the new cell is filled.
         source->numbers.insert(at(97), 7);
         list->Inserted(97);
       },
       "#96@-10 #97@10 #7@30 #98@50 #99@70 #100@90", 1},
      {"fewer before it",
       [&] {
         source->numbers.erase(at(10), at(40));
         list->Removed(10, 30);
       },
       "#96@-10 #97@10 #98@30 #99@50 #100@70", 0},
      {"the first in view goes",
       [&] {
         // Removes #91 to #97, among them the first two in view. #98 is the first that remains and
         // keeps its distance of 30, so #90 and #89 are filled above it.
         source->numbers.erase(at(90), at(97));
         list->Removed(90, 7);
       },
       "#89@-10 #90@10 #98@30 #99@50 #100@70", 2},
      {"all is another",
       [&] {
         // All cells are long now. The place is kept by index: the one at 95 stays at -10, though
         // what comes before it has grown from 1900 to 3800 units.
         for (int& number : source->numbers) number *= 100;
         list->Reload();
       },
       "#9600@-10 #9700@30 #9800@70", 3},
      {"only few are left",
       [&] {
         // Three cells take 60 units of a view of 100, so nothing can scroll and they start at the
         // top.
         source->numbers = {1, 2, 3};
         list->Reload();
       },
       "#1@0 #2@20 #3@40", 3},
      {"nothing is left",
       [&] {
         source->numbers.clear();
         list->Reload();
       },
       "", 0},
  };
  for (auto& c : cases) {
    Show(200);
    // The 95 cells before #96 take 1900 units, which leaves #96 cut by 10. #100 is the long one,
    // from 70 to 110.
    list->SetPosition(1910);
    Frames(1);
    // The expectations of all cases start from this view, so going on without it would be of no
    // use.
    ASSERT_EQ(Shown(), "#96@-10 #97@10 #98@30 #99@50 #100@70");
    source->filled = 0;
    c.change();
    EXPECT_EQ(Shown(), c.shown) << c.what;
    EXPECT_EQ(source->filled, c.filled) << c.what;
    Settle(*list);
    std::vector<std::string> left;
    for (Row* row : list->GetObject().GetAllInChildren<Row>()) left.push_back(row->data);
    EXPECT_LE(left.size(), 8) << c.what << ": others are hidden";
  }
}

TEST_F(RecyclingListTest, GoesToACell) {
  // Alignment 0 puts the cell at the top, 1 at the bottom and 0.5 in the middle: the long #100
  // lies from 30 to 70. Where the ends do not allow that, the list stops at the end, and an index
  // out of range goes to the nearer end.
  struct {
    int index;
    float alignment;
    const char* shown;
  } cases[] = {
      {50, 0, "#51@0 #52@20 #53@40 #54@60 #55@80"},
      {50, 1, "#47@0 #48@20 #49@40 #50@60 #51@80"},
      {99, 0.5f, "#98@-10 #99@10 #100@30 #101@70 #102@90"},
      {0, 1, "#1@0 #2@20 #3@40 #4@60 #5@80"},
      {149, 0, "#146@0 #147@20 #148@40 #149@60 #150@80"},
      {999, 0, "#146@0 #147@20 #148@40 #149@60 #150@80"},
      {-1, 0.5f, "#1@0 #2@20 #3@40 #4@60 #5@80"},
  };
  Show(150);
  for (auto& c : cases) {
    // The jump and the animated way have to end at the same place.
    for (double seconds : {0., 0.3}) {
      list->SetPosition(700);
      list->ScrollToCell(c.index, c.alignment, seconds);
      Settle(*list);
      EXPECT_EQ(Shown(), c.shown) << c.index << " in " << seconds << " s";
    }
  }
  list->ReloadAt(0.5f);
  EXPECT_EQ(list->Fraction(), 0.5f);

  // With no cells at all there is nothing to go to, and the position stays 0.
  Show(0);
  list->ScrollToCell(0);
  EXPECT_EQ(list->Position(), 0);
}

TEST_F(RecyclingListTest, BringsACellIntoViewWithinThePadding) {
  Show(50, R"("padding":{"top":10,"bottom":20})");
  // Cell i covers 10 + 20i to 30 + 20i, and the view 200 to 300. Cell 5 begins at 110 and gets the
  // padding of 10 above it: 100. Cell 12 ends at 270, and with 20 below it still fits, so nothing
  // moves. Cell 14 ends at 310, and 330 - 100 = 230.
  struct {
    int index;
    float place;
  } cases[] = {{5, 100}, {10, 200}, {11, 200}, {12, 200}, {14, 230}, {0, 0}, {49, 930}};
  for (auto& c : cases) {
    list->SetPosition(200);
    list->ScrollIntoView(c.index, 0.3);
    Settle(*list);
    EXPECT_FLOAT_EQ(list->Position(), c.place) << c.index;
  }
}

TEST_F(RecyclingListTest, ACopyUsesItsOwnCellsAgain) {
  Show(50);
  size_t objects = list->Content()->Children().size();
  list = world.Copy(*list, list->GetObject().Parent());
  // The copy has a Numbers of its own; the one in the fixture still belongs to the first list.
  source = list->GetObject().Get<Numbers>();
  source->numbers = {4, 5};
  list->SetSource(source.Get());
  EXPECT_EQ(Shown(), "#4@0 #5@20");
  EXPECT_EQ(list->Content()->GetAllInChildren<Row>().size(), 2u);
  // The copy needs only two cells, and as many objects as before show that it took the copied ones
  // instead of making more.
  EXPECT_EQ(list->Content()->Children().size(), objects);
}

TEST_F(RecyclingListTest, LoadsMoreWhenItIsPulled) {
  Show(20);
  list->PulledBeyond()
      .Subscribe([this](ScrollEnd end) {
        bool isHead = end == ScrollEnd::Start;
        // Taken before the insertion, as it is the index at which cells added at the end begin.
        int count = static_cast<int>(source->numbers.size());
        source->numbers.insert(isHead ? source->numbers.begin() : source->numbers.end(), 10, 7);
        list->Inserted(isHead ? 0 : count, 10);
      })
      .EndWith(all);
  Swipe({100, 95}, {0, -200}, 20, 5);
  Settle(*list);
  // Ten more and not twenty: one pull tells once, however many frames it is held.
  EXPECT_EQ(list->CellCount(), 30);
  EXPECT_EQ(list->CellAt(9)->Get<Row>()->data, "#7") << "the pull has brought some into view";
  EXPECT_EQ(list->CellAt(10)->Get<Row>()->data, "#1");

  list->SetFraction(1);
  Swipe({100, 5}, {0, 200}, 20, 5);
  Settle(*list);
  EXPECT_EQ(list->CellCount(), 40);
}

TEST_F(RecyclingListTest, AFingerKeepsHoldOfWhatItDrags) {
  Show(20);
  // Once the finger drags within the list, by 15, and once it pulls the start 60 beyond its end.
  for (float pull : {0.f, -60.f}) {
    list->ReloadAt(0);
    Send(Type::PointerDown, {100, 80});
    Send(Type::PointerMove, {100, 80 + (pull < 0 ? pull : 15)});
    float before = list->Position();
    source->numbers.insert(source->numbers.begin(), 10, 7);
    list->Inserted(0, 10);
    // Ten cells of 20 units came before what the finger holds, so the position moves on by 200
    // during the drag.
    EXPECT_EQ(list->Position(), before + 200);
    Send(Type::PointerMove, {100, 85 + (pull < 0 ? pull : 15)});
    // The finger goes on by 5 and so does the list. After the pull, too, it moves in full, as the
    // new cells have put the position back within the range.
    EXPECT_NEAR(list->Position(), before + 205, 0.1);
    Send(Type::PointerUp, {100, 100});
  }
}

TEST_F(RecyclingListTest, MakesAGrid) {
  Show(7, R"("columns":3,"spacing":6,"padding":{"left":10,"right":20,"top":5,"bottom":15})");
  std::string places;
  for (int i = 0; i < 7; ++i) {
    Object& cell = *list->CellAt(i);
    Rect box = cell.LocalRect();
    Vector3 at = list->GetObject().PointToLocal(cell.PointToWorld({box.x, box.y + box.height}));
    places += fmt::format("{},{} ", std::lround(at.x), std::lround(100 - at.y));
  }
  // 300 less the padding of 30 and two gaps of 6 leaves 258, or 86 for a column: they begin at 10,
  // 102 and 194. Rows follow each other by 20 + 6, from 5 on.
  EXPECT_EQ(places, "10,5 102,5 194,5 10,31 102,31 194,31 10,57 ");
}

TEST_F(RecyclingListTest, WaitsUntilItIsShown) {
  Show(10);
  list->GetObject().SetActive(false);
  source->filled = 0;
  source->numbers[0] = 77;
  list->Reload();
  // A hidden list does not ask its source; the Reload is made up for when it is active again.
  EXPECT_EQ(source->filled, 0);
  list->GetObject().SetActive(true);
  EXPECT_EQ(Shown().substr(0, 5), "#77@0");

  // The source goes away while the list still knows it, and the next Reload has to leave the list
  // empty.
  list->GetObject().Remove(*source);
  list->Reload();
  EXPECT_EQ(Shown(), "");
}

TEST_F(RecyclingListTest, ShowsTheRightThingsWhateverHappens) {
  // The seed is constant, so that a failure comes again at the same step i, which the messages
  // name.
  std::mt19937 random(5);
  // Includes the upper bound: upTo(8) reaches case 8, and at can be count, which inserts at the
  // end.
  auto upTo = [&](int most) { return static_cast<int>(random() % (most + 1)); };
  for (const char* fields :
       {"", R"("columns":3,"spacing":4)", R"("horizontal":true,"padding":{"left":30})"}) {
    Show(40, fields);
    std::vector<int>& numbers = source->numbers;
    for (int i = 0; i < 1500; ++i) {
      int count = static_cast<int>(numbers.size()), at = upTo(count), some = upTo(5);
      switch (upTo(8)) {
        case 0:
          numbers.insert(numbers.begin() + at, some, 1000 + upTo(300));
          list->Inserted(at, some);
          break;
        case 1:
          // Keeps the range within the numbers; at the very end it is empty, and Removed is told
          // of 0 cells.
          some = std::min(some, count - at);
          numbers.erase(numbers.begin() + at, numbers.begin() + at + some);
          list->Removed(at, some);
          break;
        case 2:
          // Four times of five the numbers stay as they are and Reload must change nothing.
          // Otherwise all become 0, 7, 100 or 107, of which 0 and 100 are long.
          if (i % 5 == 0) numbers.assign(upTo(60), 100 * upTo(1) + 7 * upTo(1));
          list->Reload();
          break;
        case 3:
          // From -300 to 1700, so also before the start and beyond the end of a short list.
          list->SetPosition(static_cast<float>(upTo(2000) - 300));
          break;
        case 4:
          if (at < count) list->ScrollToCell(at, 0.5f, upTo(1) * 0.1);
          break;
        case 5:
          Swipe({150, 50}, {static_cast<float>(upTo(120) - 60), static_cast<float>(upTo(80) - 40)}, 2);
          break;
        case 6:
          if (Object* cell = list->CellAt(at); cell && upTo(3) == 0) {
            // Destroyed without the list being told, so Reload has to do without a cell that it
            // had in use.
            cell->DestroyNow();
            list->Reload();
          }
          break;
        case 7:
          list->GetObject().SetActive(!list->GetObject().IsActive());
          list->GetObject().SetActive(true);
          break;
        // Leaves out numbers that end in 00 or 99, since adding one would make a long cell short
        // or a short one long, and the list would not know of the new size. 150 may become 151,
        // but 199 and 200 stay.
        case 8:
          // Not told, as it is out of view.
          if (at < list->FirstShown() && numbers[at] % 100 % 99 != 0) ++numbers[at];
          break;
      }
      // Two times of three no frame runs, so what follows must hold right after a change, too.
      if (upTo(2) == 0) Frames(1);

      // Each cell in view is there once, in its place, with its data, and nothing else is.
      std::map<const Object*, int> shown;
      for (int cell = std::max(list->FirstShown(), 0); cell <= list->LastShown(); ++cell) {
        const Object* object = list->CellAt(cell);
        ASSERT_TRUE(object) << i;
        ASSERT_EQ(object->Get<Row>()->data, fmt::format("#{}", numbers[cell])) << i;
        // Fails if one object stands for two indices.
        ASSERT_TRUE(shown.emplace(object, cell).second) << i;
      }
      Rect view = list->GetObject().LocalRect();
      // The other way round: a row whose middle lies in the view must be one of those above, which
      // finds cells left behind by mistake.
      for (Row* row : list->GetObject().GetAllInChildren<Row>()) {
        const Object& object = row->GetObject();
        Vector2 middle = object.LocalRect().Center();
        Vector3 place = list->GetObject().PointToLocal(object.PointToWorld(middle));
        if (view.Contains(place.XY())) ASSERT_TRUE(shown.contains(&object)) << i << ": " << row->data;
      }
    }
    EXPECT_LT(world.ObjectCount(), 150) << "cells are used again";
  }
}

}  // namespace
}  // namespace tidewheel
