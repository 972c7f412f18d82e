/*
 * Checks where layouts put the children of a container, how they answer to later changes, and how
 * texts and fixed aspects settle sizes. Show builds a canvas with one container called "Rows", and
 * Places runs a frame and writes all resulting boxes as one line of text, which the tests compare.
 * The text test arranges directly instead, without a frame, and the aspect test reads the size
 * right after loading.
 */
#include "engine/ui/layout/layout.h"

#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

using testing::AllOf;
using testing::Gt;
using testing::Lt;

class LayoutTest : public StageTest {
 protected:
  // "Rows" with these components and children on a canvas.
  void Show(Vector2 size, const std::string& components, const std::string& children) {
    // Tests call this once for each case. The old canvas has to be gone at once, or looking up
    // "Rows" by name could find the one of the case before.
    if (Object* before = world.FindByName("Canvas")) before->DestroyNow();
    Load(
        fmt::format(R"({{"name":"Canvas","Canvas":{{}},"children":[{{"name":"Rows","size":[{},{}],{}{}}}]}})",
                    size.x, size.y, components, Children(children)));
  }
  // Of the container, then of each child: where it begins, from the upper left corner, and its size.
  std::string Places() {
    // Changes made since the last frame are arranged here, so a test may make several and see only
    // their common result.
    loop.Frame(0.01);
    Object& rows = Find("Rows");
    std::string places = fmt::format("{}x{}:", rows.Size().x, rows.Size().y);
    for (Object* child : rows.Children()) {
      Rect own = child->LocalRect(), room = rows.LocalRect();
      Vector3 at = child->LocalPosition();
      // Positions join pivots and grow upwards, so they are turned into distances from the upper
      // left corner. In a room of 100x50 with its pivot in the middle, a 10x20 child at (-45, 15)
      // gives -45 - 5 + 50 = 0 across and -25 + 50 - 15 + 10 - 20 = 0 down.
      places += fmt::format(" {},{},{}x{}", at.x + own.x - room.x,
                            room.y + room.height - at.y - own.y - own.height, own.width, own.height);
    }
    return places;
  }
};

TEST_F(LayoutTest, PutsChildrenInOrder) {
  // The pivots and anchors that they had make no difference.
  std::string small = R"({"size":[10,20]})", large = R"({"size":[30,10],"pivot":[1,0],"anchors":[1,1]})",
              two = small + "," + large;
  // With shares, the width of 100 less the fixed 10 leaves 90, split 1 to 2 into 30 and 60. When
  // 150 is wanted, the child without a share keeps its 50, and the other two give up the missing
  // 50 in proportion to their length: 90 becomes 45 and 10 becomes 5.
  struct {
    const char* what;
    // A fitted container takes its size from its children: 1 + 30 + 2 wide and 3 + 20 + 10 + 4
    // high make 33x37. Five children in two columns need three rows, 3 * 10 + 2 * 3 = 36 high.
    // Without a cell size the cells are as large as the largest child, 30x20, and three of them
    // with two gaps of 5 just fill 100.
    std::string layout, children, places;
  } cases[] = {
      {"side by side", R"("HorizontalLayout":{"spacing":5,"padding":{"left":1,"top":2}})", two,
       "100x50: 1,2,10x20 16,2,30x10"},
      {"one below the other", R"("VerticalLayout":{"spacing":5})", two, "100x50: 0,0,10x20 0,25,30x10"},
      {"aligned", R"("HorizontalLayout":{"alignX":"Right","alignY":"Middle"})", two,
       "100x50: 60,15,10x20 70,20,30x10"},
      {"sharing what is left", R"("HorizontalLayout":{"width":"Fill","height":"Fill"})", two,
       "100x50: 0,0,40x50 40,0,60x50"},
      {"by their shares", R"("HorizontalLayout":{"width":"Fill"})",
       R"({"size":[10,20],"LayoutItem":{"share":0}},{"LayoutItem":{"wantedSize":[0,0]}},{"LayoutItem":{"wantedSize":[0,5],"share":2}})",
       "100x50: 0,0,10x20 10,0,30x0 40,0,60x0"},
      {"growing no larger than they may", R"("HorizontalLayout":{"width":"Fill","alignX":"Center"})",
       R"({"size":[10,9],"LayoutItem":{"largestSize":[30,0]}},{"size":[10,9],"LayoutItem":{"largestSize":[30,0]}})",
       "100x50: 20,0,30x9 50,0,30x9"},
      {"giving up what is missing, the longest most", R"("HorizontalLayout":{"width":"Fill"})",
       R"({"size":[50,9],"LayoutItem":{"share":0}},{"size":[90,9]},{"size":[10,9]})",
       "100x50: 0,0,50x9 50,0,45x9 95,0,5x9"},
      {"hidden and ignored ones left out", R"("HorizontalLayout":{})",
       small +
           R"(,{"size":[9,9],"active":false,"at":[50,0]},{"size":[10,10],"LayoutItem":{"ignored":true}},)" +
           large,
       "100x50: 0,0,10x20 95.5,20.5,9x9 45,20,10x10 10,0,30x10"},
      {"fitted",
       R"("VerticalLayout":{"fitWidth":true,"fitHeight":true,"padding":{"left":1,"right":2,"top":3,"bottom":4}})",
       two, "33x37: 1,3,10x20 1,23,30x10"},
      {"fitted to what is fitted itself",
       R"("HorizontalLayout":{"fitWidth":true,"fitHeight":true,"width":"Wanted"})",
       R"({"VerticalLayout":{"fitWidth":true,"fitHeight":true},"children":[)" + two + "]}," + small,
       "40x30: 0,0,30x30 30,0,10x20"},
      {"empty", R"("VerticalLayout":{"fitHeight":true,"spacing":5})", "", "100x0:"},
      {"in cells", R"("GridLayout":{"columns":2,"cellSize":[20,10],"spacing":[2,3],"fitHeight":true})",
       two + "," + two + "," + small, "100x36: 0,0,20x10 22,0,20x10 0,13,20x10 22,13,20x10 0,26,20x10"},
      {"in as many cells as fit", R"("GridLayout":{"spacing":[5,0],"alignX":"Center"})", two + "," + two,
       "100x50: 0,0,10x20 35,0,30x10 70,0,10x20 0,20,30x10"},
  };
  for (auto& c : cases) {
    Show({100, 50}, c.layout, c.children);
    EXPECT_EQ(Places(), c.places) << c.what;
  }
}

TEST_F(LayoutTest, FollowsChangesAndNothingElse) {
  Show({100, 50}, R"("HorizontalLayout":{})", R"({"name":"A","size":[10,10]},{"name":"B","size":[10,10]})");
  Object &a = Find("A"), &b = Find("B");
  // This counts from the upper left corner to the middle of the box, so its left edge is at 50 - 5
  // = 45 and its top at 0. Moving a child doesn't make the layout run again.
  b.SetAnchoredPosition({50, -5});
  EXPECT_EQ(Places(), "100x50: 0,0,10x10 45,0,10x10") << "it may be moved";
  // A new size does, and that also takes B back from where it was moved to.
  a.SetSize({20, 10});
  EXPECT_EQ(Places(), "100x50: 0,0,20x10 20,0,10x10");
  b.SetIndex(0);
  EXPECT_EQ(Places(), "100x50: 0,0,10x10 10,0,20x10");
  // Switched off and on within one frame, A has to end up in the row as before, and it moves to
  // the start as B is gone.
  a.SetActive(false);
  a.SetActive(true);
  b.DestroyNow();
  EXPECT_EQ(Places(), "100x50: 0,0,20x10");
  Get<Layout>("Rows").SetPadding({.left = 5, .top = 7});
  EXPECT_EQ(Places(), "100x50: 5,7,20x10");
}

TEST_F(LayoutTest, BoxesHoldTheirTexts) {
  Show({0, 0}, R"("VerticalLayout":{"fitWidth":true,"fitHeight":true,"width":"Wanted","height":"Wanted"})",
       R"({"name":"Text","Text":{"wrap":true,"size":20},"LayoutItem":{"largestSize":[200,0]}})");
  Object& bubble = Find("Rows");
  Text& text = Get<Text>("Text");
  auto sizeFor = [&](const std::string& words) {
    text.SetText(words);
    // Arranges right away, so the size can be read without a frame between.
    Arranger::RunIn(bubble);
    return bubble.Size();
  };
  Vector2 word = sizeFor("Good luck"), line = sizeFor("Good luck to you"),
          lines = sizeFor("Good luck to you and to all others");
  // The exact width depends on the font, hence the wide bounds here and for the height of two
  // lines.
  EXPECT_THAT(word.x, AllOf(Gt(50), Lt(120)));
  EXPECT_GT(line.x, word.x);
  EXPECT_EQ(line.y, word.y);
  // The text is longer than its largest width, so it stops at 200 and goes on in a second line.
  EXPECT_EQ(lines.x, 200);
  EXPECT_THAT(lines.y, AllOf(Gt(1.8f * word.y), Lt(2.2f * word.y)));
  // Nothing of the longer text may stay behind in the size.
  EXPECT_EQ(sizeFor("Good luck"), word);
}

TEST_F(LayoutTest, AspectsAreKept) {
  // The aspect is width by height. In a parent of 100x80, "Inside" gives 100x50 and "Cover"
  // 160x80. "Width" and "Height" ignore the parent and change one side of the child's own 7x10: 10
  // * 2 = 20, or 7 / 2 = 3.5.
  struct {
    const char* kind;
    Vector2 parent, size;
  } cases[] = {{"Inside", {100, 20}, {40, 20}}, {"Inside", {100, 80}, {100, 50}},
               {"Cover", {100, 20}, {100, 50}}, {"Cover", {100, 80}, {160, 80}},
               {"Width", {100, 80}, {20, 10}},  {"Height", {100, 80}, {7, 3.5f}}};
  for (auto& c : cases) {
    // Show writes a comma before the components, so there has to be one; an image leaves the
    // children where they are.
    Show(c.parent, R"("Image":{})",
         fmt::format(R"({{"name":"A","size":[7,10],"AspectFit":{{"kind":"{}","aspect":2}}}})", c.kind));
    EXPECT_EQ(Find("A").Size(), c.size) << c.kind;
  }
}

}  // namespace
}  // namespace tidewheel
