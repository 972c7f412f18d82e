/*
 * Checks a countdown to a moment on the server's clock, which writes to a label and calls back
 * once at the end. The clock is set first, as the targets are given in its seconds.
 */
#include "widgets/time/time_left.h"

#include "core/time/server_time.h"
#include "tests/widgets/widgets.h"

namespace tidewheel::widgets {
namespace {

using TimeLeftTest = WidgetsTest;

TEST_F(TimeLeftTest, CountsToATimeOfTheServerAndActsOnce) {
  Load(Box("Left", {0, 0, 10, 10}, R"(,"Text":{})"));
  Text& label = Get<Text>("Left");
  core::Utils::ServerTime().Set(1000);
  int ends = 0;
  Subscription counting = CountDownTo(1002, label, [&] { ++ends; });
  // Needs no label. Were it to act after its end, the 100 would show in ends.
  Subscription givenUp = CountDownTo(1001, nullptr, [&] { ends += 100; });
  givenUp.End();
  EXPECT_EQ(label.GetText(), "00:00:02");
  // The half second that is left reads as 1.
  loop.Advance(1.5);
  EXPECT_EQ(std::pair(label.GetText(), ends), std::pair(std::string("00:00:01"), 0));
  loop.Advance(3);
  EXPECT_EQ(std::pair(label.GetText(), ends), std::pair(std::string("00:00:00"), 1));

  counting = CountDownTo(
      900, label, [&] { ++ends; }, TimeForm::Short);
  EXPECT_EQ(std::pair(label.GetText(), ends), std::pair(std::string("00:00"), 2));
}

}  // namespace
}  // namespace tidewheel::widgets
