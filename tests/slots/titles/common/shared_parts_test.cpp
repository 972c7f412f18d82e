#include "slots/titles/common/wheel_bonus_controller.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

class SharedPartsTest : public SampleTitleTest {};

TEST_F(SharedPartsTest, AWheelCollectsBackOverTheStartOfItsListAndItsCounterGoesHome) {
  Start("slots/kit/gallery");
  Pass(0.2);
  Tap("Tour/Previous");
  auto& wheel = *Find("TitleParts/Wheel")->Get<WheelBonusController>();
  Object& counter = *Find("TitleParts/Counter");
  const Vector3 home = counter.LocalPosition();
  Tap("TitleParts/Lay");
  Tween spin = wheel.Spin(Json::Parse(R"({"index":1,"type":"collect_back","result":3})"));
  Pass(4);
  EXPECT_EQ(counter.LocalPosition(), home) << "the first spin has begun during the banner";
  ASSERT_TRUE(Until([&] { return !spin.IsActive(); }));
  EXPECT_EQ(wheel.CurrentIndex(), 28);
  EXPECT_TRUE(wheel.ViewOf(28)->FindChild("Cover")->IsActive());
  wheel.Spin(Json::Parse(R"({"index":0,"type":"credit","result":0})"));
  Pass(11);
  EXPECT_EQ(wheel.CurrentIndex(), 5) << "the first copy behind where it had landed";

  auto& panel = *counter.Get<ZandrellesRemainTimesPanel>();
  for (int times : {1, 2}) panel.Show(times, 3), Pass(1.1);
  panel.Hide();
  Pass(0.6);
  EXPECT_EQ(counter.LocalPosition(), home);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::legacy
