/*
 * Checks lists that tie an ObservableList to recycled cells. The list picks for an item the
 * template whose WordCell says it shows it, asks that cell for the height and hands it the item.
 * On this rest the selection, which belongs to the item and not to the cell, and the taps, which
 * must not reach an item that slipped under the finger. The feed also decides after an addition
 * whether to go on to its end.
 */
#include "engine/lists/feed_view.h"
#include "tests/engine/lists/lists.h"

namespace tidewheel {
namespace {

// As high as its word has letters, by tens. Capitals have a cell of their own.
class WordCell : public ListCell<std::string> {
 public:
  // Capital letters come before 'a' in ASCII, so exactly one of the two templates answers true for
  // an item.
  bool Shows(const std::string& item) const override { return capitals == (item[0] < 'a'); }
  float HeightFor(const std::string& item, float) const override { return 10.f * item.size(); }
  // The mark tells in Shown which template the cell was made from.
  void SetData(const std::string& item) override { word = capitals ? "^" + item : item; }
  void SetSelected(bool is) override { isSelected = is; }

  bool capitals = false, isSelected = false;
  std::string word;
  BOOST_DESCRIBE_CLASS(WordCell, (ListCell<std::string>), (capitals), (), ())
};

class WordList : public RecyclingListView<std::string> {
  BOOST_DESCRIBE_CLASS(WordList, (RecyclingListView<std::string>), (), (), ())
};

class WordFeed : public FeedView<std::string> {
  bool IsOwn(const std::string& item) const override { return item == "me"; }
  BOOST_DESCRIBE_CLASS(WordFeed, (FeedView<std::string>), (), (), ())
};

class RecyclingListViewTest : public ListsTest {
 protected:
  // 60 units high.
  void Make(const std::string& type) {
    types.Add<WordCell, WordList, WordFeed>();
    // Both templates lie inactive beside the list, which finds them by the names in "cells".
    auto cell = [](const char* name, const char* capitals) {
      return Box(
          name, {0, 0, 100, 10},
          fmt::format(
              R"(,"active":false,"Image":{{}},"Button":{{}},"WordCell":{{"button":".","capitals":{}}})",
              capitals));
    };
    Load(Box("List", {0, 0, 100, 60}, R"(,"Mask":{},")" + type + R"(":{"cells":["Small","Capital"]})") + "," +
         cell("Small", "false") + "," + cell("Capital", "true"));
    list = Get<RecyclingListView<std::string>>("List");
    // Items added before Make are there at once; later ones arrive as changes.
    list->SetItems(items);
  }
  std::string Shown() {
    // Half a second, so that motions started by a change can end before the view is read.
    Frames(30);
    std::string shown;
    for (int i = std::max(0, list->FirstShown()); i <= list->LastShown(); ++i) {
      auto* cell = list->CellAt(i)->Get<WordCell>();
      shown += cell->word + (cell->isSelected ? "! " : " ");
    }
    return shown;
  }

  ObservableList<std::string> items;
  Ref<RecyclingListView<std::string>> list;
};

TEST_F(RecyclingListViewTest, FollowsItsItemsWithACellAndAHeightForEach) {
  items.Add("b");
  Make("WordList");
  // The cases build on each other, and some make several changes without a frame between them. The
  // view holds 60 units: after "YYY" the first four take 10 + 30 + 10 + 20 = 70, so "d" is out of
  // view.
  struct {
    std::function<void()> change;
    const char* shown;
  } cases[] = {
      {[&] { items.Insert(0, "A"), items.Add("cc"), items.Add("d"); }, "^A b cc d "},
      {[&] { items.Insert(1, "x"), items.Insert(2, "y"), items.Remove("x"); }, "^A y b cc d "},
      {[&] { items.Replace(1, "YYY"); }, "^A ^YYY b cc "},
      {[&] { items.Move(1, 4); }, "^A b cc d ^YYY "},
      {[&] { items.Add("e"), items.Clear(), items.Add("f"); }, "f "},
  };
  for (auto& c : cases) {
    c.change();
    EXPECT_EQ(Shown(), c.shown);
  }
}

TEST_F(RecyclingListViewTest, TheSelectionStaysWithItsItem) {
  for (char letter = 'a'; letter <= 'z'; ++letter) items.Add({letter, letter});
  Make("WordList");
  // The condition keeps its own copy of the text, so it does not hang on the reference given to
  // the callback.
  list->Tapped()
      .Subscribe(
          [&](const std::string& tapped) { list->Select([tapped](auto& each) { return each == tapped; }); })
      .EndWith(all);
  // 30 is the middle of the view, where the second of three cells of 20 lies: "bb".
  Tap({50, 30});
  list->SetFraction(1);
  // No mark here: the cells that showed the first items must not carry the selection on to others.
  EXPECT_EQ(Shown(), "xx yy zz ");
  // "bb" moves from index 1 to 0 and is still the selected one below, so the index does not
  // decide.
  items.RemoveAt(0);
  list->SetFraction(0);
  EXPECT_EQ(Shown(), "bb! cc dd ");
}

TEST_F(RecyclingListViewTest, AQuickSecondTapReachesOnlyTheItemOfTheFirst) {
  Make("WordList");
  std::string tapped;
  list->Tapped().Subscribe([&](const std::string& item) { tapped += item + " "; }).EndWith(all);
  struct {
    const char* what;
    std::function<void()> change;
    const char* tapped;
    // y grows upwards in a view of 60: 50 is 10 from the top, within "aa", and 38 is 22 from the
    // top, within "bb".
    Vector2 second{50, 50};
  } cases[] = {
      {"nothing changes", [] {}, "aa aa "},
      {"he means the one beside it", [] {}, "aa bb ", {50, 38}},
      {"that has moved, too", [&] { items.RemoveAt(0); }, "aa ", {50, 38}},
      {"it has become another", [&] { items.Replace(0, "AA"); }, "aa AA "},
      {"it has gone", [&] { items.RemoveAt(0); }, "aa "},
      {"it has moved away", [&] { items.Move(0, 2); }, "aa "},
      {"another has come before it", [&] { items.Insert(0, "xx"); }, "aa "},
      {"they are others", [&] { items.Clear(), items.Add("xx"); }, "aa "},
      {"he has had time to see it", [&] { items.RemoveAt(0), loop.Advance(0.7); }, "aa bb "},
      {"he has scrolled there",
       [&] {
         // The fourth item makes 80 units, enough to scroll by 20 and bring "bb" under the finger.
         // He moved it himself, so the tap counts.
         items.Add("dd"), Swipe({50, 50}, {0, 20}, 10, 5);
       },
       "aa bb "},
  };
  for (auto& c : cases) {
    items.Clear();
    for (const char* item : {"aa", "bb", "cc"}) items.Add(item);
    // Lets enough time pass that the last tap of one case does not count as the first of the next.
    loop.Advance(1);
    tapped.clear();
    Tap({50, 50});
    c.change();
    // Two frames are about 33 ms, too short to have seen the change.
    Frames(2);
    Tap(c.second);
    EXPECT_EQ(tapped, c.tapped) << c.what;
  }
}

TEST_F(RecyclingListViewTest, ATapIsForTheItemThatItHasBegunOn) {
  for (const char* item : {"aa", "bb", "cc", "dd"}) items.Add(item);
  Make("WordList");
  std::string tapped;
  list->Tapped().Subscribe([&](const std::string& item) { tapped += item + " "; }).EndWith(all);
  Frames(1);
  // Begins on "bb", which covers 20 to 40 from the top.
  Send(Type::PointerDown, {50, 30});
  items.RemoveAt(1);  // its cell shows the last one now
  Frames(2);
  Send(Type::PointerUp, {50, 30});
  // The finger is lifted over "cc", but the tap goes to neither it nor the item that is gone.
  EXPECT_EQ(tapped, "");
}

TEST_F(RecyclingListViewTest, AFeedGoesOnOnlyForWhoIsAtItsEndOrHasWritten) {
  for (const char* item : {"aa", "bb", "cc", "dd", "ee", "ff"}) items.Add(item);
  Make("WordFeed");
  // Six items take 120 units, and the feed starts at its end, not at its top.
  EXPECT_EQ(Shown(), "dd ee ff ");
  for (const char* item : {"gg", "hh", "ii", "jj"}) {
    items.Add(item);
    Frames(1);
  }
  EXPECT_EQ(Shown(), "hh ii jj ");
  // Away from the end, an item of someone else leaves the view alone, while "me" brings it to the
  // end.
  list->SetPosition(0);
  items.Add("kk");
  EXPECT_EQ(Shown(), "aa bb cc ");
  items.Add("me");
  EXPECT_EQ(Shown(), "jj kk me ");
  list->SetPosition(0);
  // One's own item at the front does not count as written just now, and the view keeps its place
  // below it.
  items.Insert(0, "me");
  EXPECT_EQ(Shown(), "aa bb cc ");
}

}  // namespace
}  // namespace tidewheel
