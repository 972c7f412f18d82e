/*
 * Opens the gallery at the page that has the coin board and tests three things there: coins that
 * fly from a box to their cells, bats that follow paths, and a chest that opens on a tap. Places
 * and times are compared with small tolerances, as both are read while the game runs.
 */
#include "slots/kit/coin_board.h"

#include <fmt/core.h>

#include "slots/kit/pages.h"
#include "tests/whole_game.h"

namespace tidewheel::legacy {
namespace {

using namespace testing;

class CoinBoardTest : public WholeGameTest {
 protected:
  CoinBoardTest() {
    Start("slots/kit/gallery");
    Pass(0.1);
    // The loop ends only when the board is found, so some page of the gallery must have it.
    auto& pages = *Find("Gallery")->Get<PageView>();
    while (!Find("CoinBoard")) pages.Turn(1);
  }
};

TEST_F(CoinBoardTest, CoinsLeaveTheBoxOneByOneAndLieOnTheirCells) {
  Tap("RenderStart");
  ASSERT_TRUE(Comes("Mouth/Coin/Flying", 3));
  const double first = Time::Now();
  const Object& mouth = *Find("Mouth");
  const Object& last = *mouth.Children().back();
  ASSERT_TRUE(Until([&] { return last.FindChild("Flying")->IsActive(); }));
  EXPECT_NEAR(Time::Now() - first, 0.88, 0.04);
  Pass(1.5);
  const Object& board = *mouth.Parent();
  // Cells lie 130 apart across and 104 down, four to a row: coin 6 is in the second row, third
  // column, at -195 + 2 * 130 = 65 and 10 - 104 = -94.
  const std::pair<int, Vector2> cells[] = {{0, {-195, 10}}, {6, {65, -94}}, {11, {195, -198}}};
  for (auto [coin, place] : cells) {  // the first child is their template
    const Object& flying = *mouth.Children()[1 + coin]->FindChild("Flying");
    const Vector3 at = board.PointToLocal(flying.Position());
    EXPECT_NEAR(at.x, place.x, 0.5) << coin;
    EXPECT_NEAR(at.y, place.y, 0.5) << coin;
    EXPECT_TRUE(flying.Get<Canvas>()->HasOwnOrder()) << coin;
  }
  Tap("RenderEnd");
  Pass(0.1);
  EXPECT_FALSE(Find("Mouth/Coin") || Find("Bonus/Backdrop"));
}

TEST_F(CoinBoardTest, BatsFlyTheSameWayEachTime) {
  auto& bats = *Find("Bats")->Get<BianfuFlyer>();
  std::vector<Vector3> bends;
  for (int flight = 0; flight < 2; ++flight) {
    const double began = Time::Now();
    const Tween shown = bats.Fly();
    // The starts give the bats' numbers: 0, 0.5 and 1 become Bat1, Bat2 and Bat3.
    for (double start : {0., 0.5, 1.}) {
      const PathMover* bat =
          Find(fmt::format("Bats/Bat{}", static_cast<int>(2 * start) + 1))->Get<PathMover>();
      ASSERT_TRUE(Until([&] { return bat->IsMoving(); }));
      EXPECT_NEAR(Time::Now() - began, start, 0.04);
    }
    ASSERT_TRUE(Until([&] { return !shown.IsActive(); }));
    EXPECT_NEAR(Time::Now() - began, 4.5, 0.05);
    // Kept from both flights, because a bend that was changed a little by each flight would show
    // up as a difference here.
    bends.push_back(Find("Bats/Way1")->Get<WaypointPath>()->Waypoint(2).LocalPosition());
  }
  EXPECT_EQ(bends[0], bends[1]);
  EXPECT_EQ(Find("Bat3")->Position(), Find("Bats/End")->Position());
}

TEST_F(CoinBoardTest, AChestThatIsTappedShowsWhatItHolds) {
  auto& chest = *Find("Chest1")->Get<FortuneChest>();
  EXPECT_TRUE(chest.IsClosed());
  Tap("Chest1/Closed");
  EXPECT_FALSE(chest.IsClosed());
  EXPECT_TRUE(Find("Chest1/Minor"));
  EXPECT_FALSE(Find("Chest1/Grand") || Find("Chest1/Mini"));
}

}  // namespace
}  // namespace tidewheel::legacy
