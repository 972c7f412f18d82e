/*
 * Checks the win lines drawn over a grid of five columns and three rows: their order in time,
 * their points, and that nothing remains after them. The suite runs twice, with lines made ahead
 * by Init and with lines made on demand, and both must look the same. Tests start a show, move the
 * clock, and read the active Line children through Shown and Rows.
 */
#include "slots/kit/win_line_ui.h"

#include "tests/engine/controls/controls.h"

namespace tidewheel::legacy {
namespace {

class WinLinesTest : public ControlsTest, public testing::WithParamInterface<bool> {
 protected:
  WinLinesTest() {
    types.Add<WinLineUI>();
    Load(
        R"({"name":"Line","active":false,"Line":{}},{"name":"Lines","legacy.WinLineUI":{"_linePrefab":"Line"}})");
    lines = Get<WinLineUI>("Lines");
    // Cells are 2 wide and 1 high around the origin, so column centres lie at x = -4, -2, 0, 2, 4,
    // rows at y = -1, 0, 1, and the outer edges at x = -5 and 5.
    lines->Init({.playLayout = std::make_shared<CellGrid>(5, 3, Vector2{2, 1}),
                 .patterns = {{0, {0, 1, 2, 1, 0}}, {1, {1, 1, 1, 1, 1}}, {25, {2, 2, 2, 2, 2}}},
                 .ifPreGenerate = GetParam()});
    lines->SetLineOffsetTolerance(0.2f);
    // This is counted after Init, so that lines made ahead belong to the number a finished show
    // must return to.
    objects = world.ObjectCount();
  }
  std::vector<Line*> Shown() { return lines->GetObject().GetAllInChildren<Line>(); }
  // Of each that is shown, the row where it begins.
  std::string Rows() {
    std::string rows;
    for (Line* each : Shown()) rows += std::to_string(std::lround(each->GetPoints()[0].y + 1));
    return rows;
  }

  Ref<WinLineUI> lines;
  size_t objects = 0;
};
INSTANTIATE_TEST_SUITE_P(MadeAheadOrNot, WinLinesTest, testing::Bool());

TEST_P(WinLinesTest, ComeRoundAndNeverDrift) {
  lines->ShowAllAndIterate(std::vector{0, 1, 25});
  loop.Advance(0.25);
  for (int round = 0; round < 2; ++round) {
    std::string seen;
    // Samples fall a quarter second after each half, away from the changes. A round lasts 5
    // seconds: the lines join one by one, all vanish, then each shows alone for a second.
    for (int i = 0; i < 10; ++i, loop.Advance(0.5)) seen += Rows() + ",";
    EXPECT_EQ(seen, "0,01,012,,0,0,1,1,2,2,");
  }
  for (int round = 0; round < 1000; ++round) {
    if (round % 2) lines->StopShow(), lines->ShowAllAndIterate(std::vector{0, 1, 25});
    loop.Frame(5);
  }
  lines->StopShow();
  lines->Show(0);
  // After a thousand long frames and many restarts the points are still exact: one on each edge
  // and one per column between them. That is why index 3 below is the middle column.
  EXPECT_EQ(Shown().at(0)->GetPoints(),
            (std::vector<Vector3>{{-5, -1}, {-4, -1}, {-2, 0}, {0, 1}, {2, 0}, {4, -1}, {5, -1}}));
  loop.Advance(1.1);
  lines->Show(25);
  EXPECT_EQ(Shown().at(0)->GetPoints()[3], Vector3(0, 1));
  EXPECT_EQ(Shown().at(0)->GetColor(), (Color{102 / 255.f, 1, 174 / 255.f}));
}

TEST_P(WinLinesTest, LeaveNothingBehind) {
  lines->Show(0);
  loop.Advance(0.5);
  lines->Show(WinLineUI::Pattern{1, 0, 1, 0, 1});
  EXPECT_EQ(Rows(), "01");
  lines->StopShow();
  EXPECT_EQ(Rows(), "");

  lines->ShowAllAndIterate(std::vector<WinLineUI::Pattern>{{0, 0}, {2, 2}});  // once only
  // At the pace of the first test two lines take 2 * 0.5 to join, 0.5 of nothing and 1 each alone,
  // 3.5 seconds in all. So 3.4 still sees the second line and 3.7 sees none.
  loop.Advance(3.4);
  EXPECT_EQ(Rows(), "2");
  loop.Advance(0.3);
  EXPECT_EQ(Rows(), "");
  EXPECT_EQ(world.ObjectCount(), objects);
}

TEST_P(WinLinesTest, LieApartInAGroup) {
  lines->ShowAllOnce(std::vector<WinLineUI::Pattern>(8, {1}));
  // Equal patterns are moved apart by up to 0.2 of half a cell, that is 0.2 across and 0.1 up, and
  // the moves repeat after four lines. Only the points in the cells move; the ends stay on the
  // edge.
  const Vector2 offsets[] = {{0, 0}, {-0.2f, 0.1f}, {0, 0}, {0.2f, -0.1f}};
  for (int i = 0; i < 8; ++i) {
    const std::vector<Vector3>& points = Shown().at(i)->GetPoints();
    EXPECT_NEAR((points[1].XY() - Vector2{-4, 0} - offsets[i % 4]).Length(), 0, 0.001) << i;
    EXPECT_NEAR(points[0].x, -5, 0.001) << i;
  }
}

}  // namespace

}  // namespace tidewheel::legacy
