#include "engine/lists/recycling_list.h"

#include "engine/inject/injected.h"

#include "tests/engine/lists/lists.h"

namespace tidewheel {
namespace {

class Row : public Component {
 public:
  Injected<std::string> greeting;
  std::string data;
  BOOST_DESCRIBE_CLASS(Row, (Component), (), (), (greeting))
};

// Numbers; those of a hundred are long ones, with a template of their own.
class Numbers : public Component, public IListSource {
 public:
  std::vector<int> numbers;
  int filled = 0;

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(numbers.size()); }
  float GetCellViewSize(RecyclingList&, int index) override { return IsLong(index) ? 40 : 20; }
  Object& GetCellView(RecyclingList& list, int index) override {
    ++filled;
    Object& cell = list.GetCell(IsLong(index) ? *head : *row);
    cell.Get<Row>()->data = fmt::format("{}{}", *cell.Get<Row>()->greeting, numbers[index]);
    return cell;
  }

 private:
  bool IsLong(int index) const { return numbers[index] % 100 == 0; }
  Ref<Object> row, head;
  BOOST_DESCRIBE_CLASS(Numbers, (Component), (), (), (row, head))
};

class RecyclingListTest : public ListsTest {
 protected:
  RecyclingListTest() {
    types.Add<Numbers, Row>();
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
    for (int i = 1; i <= count; ++i) source->numbers.push_back(i);
    list->SetSource(source.Get());
  }
  // What is in view, each with its distance from the top.
  std::string Shown() {
    std::string shown;
    for (int i = std::max(list->FirstShown(), 0); i <= list->LastShown(); ++i) {
      Object& cell = *list->CellAt(i);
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
  size_t objects = world.ObjectCount();
  Swipe({100, 10}, {0, 70}, 3);
  while (list->IsScrolling()) {
    Frames(1);
    int first = list->FirstShown();
    EXPECT_EQ(list->CellAt(first)->Get<Row>()->data, fmt::format("#{}", first + 1));
  }
  EXPECT_GT(list->FirstShown(), 30);
  EXPECT_LE(world.ObjectCount(), objects + 2) << "one more is in view when the first is cut";
}

TEST_F(RecyclingListTest, WhatIsInViewKeepsItsPlace) {
  auto at = [this](int index) { return source->numbers.begin() + index; };
  struct {
    const char* what;
    std::function<void()> change;
    const char* shown;
    int filled;
  } cases[] = {
      {"more before it",
       [&] {
         source->numbers.insert(at(0), {-3, -2, -1});
         list->Inserted(0, 3);
       },
       "#96@-10 #97@10 #98@30 #99@50 #100@70", 0},
      {"more within it",
       [&] {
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
         source->numbers.erase(at(90), at(97));
         list->Removed(90, 7);
       },
       "#89@-10 #90@10 #98@30 #99@50 #100@70", 2},
      {"all is another",
       [&] {
         for (int& number : source->numbers) number *= 100;
         list->Reload();
       },
       "#9600@-10 #9700@30 #9800@70", 3},
      {"only few are left",
       [&] {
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
    list->SetPosition(1910);
    Frames(1);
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
  struct {
    int index;
    float alignment;
    const char* shown;
  } cases[] = {
      {50, 0, "#51@0 #52@20 #53@40 #54@60 #55@80"},         {50, 1, "#47@0 #48@20 #49@40 #50@60 #51@80"},
      {99, 0.5f, "#98@-10 #99@10 #100@30 #101@70 #102@90"}, {0, 1, "#1@0 #2@20 #3@40 #4@60 #5@80"},
      {149, 0, "#146@0 #147@20 #148@40 #149@60 #150@80"},
  };
  Show(150);
  for (auto& c : cases) {
    for (double seconds : {0., 0.3}) {
      list->SetPosition(700);
      list->ScrollToCell(c.index, c.alignment, seconds);
      Settle(*list);
      EXPECT_EQ(Shown(), c.shown) << c.index << " in " << seconds << " s";
    }
  }
  list->ReloadAt(0.5f);
  EXPECT_EQ(list->Fraction(), 0.5f);
}

TEST_F(RecyclingListTest, LoadsMoreWhenItIsPulled) {
  Show(20);
  list->PulledBeyond()
      .Subscribe([this](ScrollEnd end) {
        bool isHead = end == ScrollEnd::Start;
        int count = static_cast<int>(source->numbers.size());
        source->numbers.insert(isHead ? source->numbers.begin() : source->numbers.end(), 10, 7);
        list->Inserted(isHead ? 0 : count, 10);
      })
      .EndWith(all);
  Swipe({100, 95}, {0, -200}, 20, 5);
  Settle(*list);
  EXPECT_EQ(list->CellCount(), 30);
  EXPECT_EQ(list->CellAt(9)->Get<Row>()->data, "#7") << "the pull has brought some into view";
  EXPECT_EQ(list->CellAt(10)->Get<Row>()->data, "#1");

  list->SetFraction(1);
  Swipe({100, 5}, {0, 200}, 20, 5);
  Settle(*list);
  EXPECT_EQ(list->CellCount(), 40);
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
  EXPECT_EQ(places, "10,5 102,5 194,5 10,31 102,31 194,31 10,57 ");
}

TEST_F(RecyclingListTest, WaitsUntilItIsShown) {
  Show(10);
  list->GetObject().SetActive(false);
  source->filled = 0;
  source->numbers[0] = 77;
  list->Reload();
  EXPECT_EQ(source->filled, 0);
  list->GetObject().SetActive(true);
  EXPECT_EQ(Shown().substr(0, 5), "#77@0");

  list->GetObject().Remove(*source);
  list->Reload();
  EXPECT_EQ(Shown(), "");
}

}  // namespace
}  // namespace tidewheel
