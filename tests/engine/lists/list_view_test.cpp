/*
 * Binds a ListView to an ObservableList and checks that its views follow the items. The fixture
 * loads a list with a head and a line as the template; the tests change the items and compare the
 * views twice, by their place on the screen and by their index. Changes take effect on the objects
 * at once, but Shown runs a frame first so that the layout can place them.
 */
#include "engine/lists/list_view.h"

#include "tests/engine/lists/lists.h"

namespace tidewheel {
namespace {

class Line : public Component {
 public:
  void SetData(const std::string& text) { data = text; }
  std::string data;
  BOOST_DESCRIBE_CLASS(Line, (Component), (), (), ())
};

class Lines : public ListView<Line> {
  BOOST_DESCRIBE_CLASS(Lines, (ListView), (), (), ())
};

class ListViewTest : public ListsTest {
 protected:
  ListViewTest() {
    // The types must be known before Load, which finds them by the names in the JSON.
    types.Add<Line, Lines>();
    Load(Box(
        "List", {0, 0, 100, 100},
        R"(,"Lines":{"view":"Line"},"VerticalLayout":{})" +
            Children(Box("Head", {0, 0, 100, 10}) + "," + Box("Line", {0, 0, 100, 10}, R"(,"Line":{})"))));
    lines = Get<Lines>("List");
  }
  // From the top, as they lie there.
  std::string Shown() {
    loop.Frame(0.01);
    // Sorted by the negated height, as y grows upwards: a view at -10 comes before one at -20. Two
    // views in one place would share a key, and a letter would be missing.
    std::map<float, std::string> shown;
    for (Line* line : lines->GetObject().GetAllInChildren<Line>())
      shown[-line->GetObject().Position().y] = line->data;
    std::string text;
    for (auto& [place, data] : shown) text += data;
    return text;
  }

  Ref<Lines> lines;
};

TEST_F(ListViewTest, FollowsItsItems) {
  ObservableList<std::string> items;
  for (const char* item : {"b", "c"}) items.Add(item);
  lines->SetItems(items);
  EXPECT_EQ(Shown(), "bc");
  // The cases build on each other, so their order matters. Move takes the index that the item has
  // afterwards: Move(0, 3) turns abxcd into bxcad.
  struct {
    std::function<void()> change;
    const char* shown;
  } cases[] = {
      {[&] { items.Insert(0, "a"); }, "abc"},
      {[&] { items.Add("d"); }, "abcd"},
      {[&] { items.Insert(2, "x"); }, "abxcd"},
      {[&] { items.Move(0, 3); }, "bxcad"},
      {[&] { items.Move(4, 0); }, "dbxca"},
      {[&] { items.Move(2, 1); }, "dxbca"},
      {[&] { items.Replace(1, "y"); }, "dybca"},
      {[&] { items.Remove("d"); }, "ybca"},
      {[&] {
         items.Clear();
         items.Add("z");
       },
       "z"},
  };
  for (auto& c : cases) {
    c.change();
    EXPECT_EQ(Shown(), c.shown);
    std::string inOrder;
    // The index has to agree with the place, which a view moved in only one of the two would
    // break.
    for (int i = 0; i < lines->Count(); ++i) inOrder += lines->ViewAt(i).data;
    EXPECT_EQ(inOrder, c.shown);
  }
}

TEST_F(ListViewTest, ACopyKnowsItsOwnViews) {
  ObservableList<std::string> items;
  for (const char* item : {"a", "b"}) items.Add(item);
  lines->SetItems(items);
  // From here on the fixture's lines is the copy. It must count the two copied views as its own,
  // or SetItems would add to them and show abab.
  lines = world.Copy(*lines, lines->GetObject().Parent());
  EXPECT_EQ(lines->Count(), 2);
  lines->SetItems(items);
  EXPECT_EQ(Shown(), "ab");
}

TEST_F(ListViewTest, ShowsOneListAtATime) {
  // Taken before there are any views, so the comparison at the end shows that they are destroyed
  // and not just hidden.
  size_t objects = world.ObjectCount();
  ObservableList<std::string> first, second;
  first.Add("a");
  second.Add("b");
  lines->SetItems(first);
  Line* view = &lines->ViewAt(0);
  first.Replace(0, "c");
  EXPECT_EQ(&lines->ViewAt(0), view) << "the same view for what has replaced its item";
  lines->SetItems(second);
  first.Add("d");
  EXPECT_EQ(Shown(), "b");
  // Clear also ends the tie to the second list, so what is added to it next stays out of view.
  lines->Clear();
  second.Add("e");
  EXPECT_EQ(Shown(), "");
  EXPECT_EQ(world.ObjectCount(), objects);
}

}  // namespace
}  // namespace tidewheel
