/*
 * Turns and resizes the screen around a machine that is too large, and checks that it is scaled to
 * lie between the two bars.
 */
#include "slots/framework/bars/between_bars.h"

#include "tests/slots/framework/bars.h"

namespace tidewheel::slots {
namespace {

TEST_F(BarsTest, TheMachineFitsBetweenTheBarsHoweverTheScreenIsHeld) {
  SitDown(R"("coin":15000)", "[]");
  Object& machine = world.Make("Machine", &Find("Canvas"));
  machine.SetSize({900, 550});
  machine.Add<BetweenBars>();
  auto topOf = [](const Object& object) {
    // The upper edge is the lower edge of the local rectangle plus its height, taken to world
    // coordinates so that objects with different parents can be compared.
    return object.PointToWorld({0, object.LocalRect().y + object.Size().y}).y;
  };
  auto bottomOf = [](const Object& object) { return object.PointToWorld({0, object.LocalRect().y}).y; };
  for (Vector2 screen : {Vector2(1280, 720), Vector2(720, 1280), Vector2(1600, 720)}) {
    display.Resize(static_cast<int>(screen.x), static_cast<int>(screen.y));
    loop.Advance(0.1);
    SCOPED_TRACE(screen.x);
    // Bars made for a new screen shape must replace the old ones, not join them.
    EXPECT_EQ(Find("Bars").Children().size(), 2);
    EXPECT_LE(topOf(Find("Bottom")), bottomOf(machine));
    EXPECT_LE(topOf(machine), bottomOf(Find("Top")));
    EXPECT_LE(900 * machine.LocalScale().x, Find("Canvas").Size().x);
    // Keeps the machine from passing by being tiny. On a canvas 720 wide, 720 / 900 allows at most
    // 0.8.
    EXPECT_GT(machine.LocalScale().x, 0.7f);
  }
}

}  // namespace
}  // namespace tidewheel::slots
