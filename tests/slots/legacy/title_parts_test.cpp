/*
 * Checks a session record, a countdown clock, a shake and a coin fountain, each by itself. The
 * scene tests load a few objects from JSON, start the part and move the loop's clock by hand
 * before they read the scene again.
 */
#include "slots/legacy/effect_sequences.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scene_effects.h"
#include "slots/legacy/title_indicators.h"
#include "tests/slots/legacy/machine.h"

namespace tidewheel::legacy {
namespace {

// The string told gathers the key of each notice, in order. The id and free_mode arrive during the
// updates without a notice, and the last update, with an empty Json, takes free_mode away again.
TEST(GameSessionRecord, TellsOfTheKeysThatHaveChanged) {
  GameSessionRecord record;
  std::string told;
  for (const char* key : {"id", "freespins", "free_mode"}) {
    record.OnChange(key).Subscribe([&told, key] { told += std::string(key) + " "; }).EndWith(record);
  }
  record.Update(Json::Parse(R"({"freespins":5})"));
  // The value is in the record, but integers read as 0 until an id has come.
  EXPECT_EQ(record.GetInteger("freespins"), 0);  // it has no id yet
  record.Update(Json::Parse(R"({"id":1,"freespins":"5"})"));
  EXPECT_EQ(record.GetInteger("freespins"), 5);
  record.Update(Json::Parse(R"({"id":1,"freespins":4,"free_mode":2})"));
  record.Update(Json());
  EXPECT_EQ(told, "freespins freespins freespins ");
  EXPECT_FALSE(record.ContainsKey("free_mode"));
}

// With 1.5 of 3 seconds left the text reads 00:02. A closed timer must not call back even after
// its time has passed; one that runs out calls back once and switches the panel off.
TEST_F(MachineTest, TheClockActsForThePlayer) {
  Load(
      Box("Face", {0, 0, 20, 20}) + "," + Box("Time", {0, 0, 20, 20}, R"(,"Text":{})") +
      R"(,{"name":"Clock","legacy.CountDownClock":{"imgClock":"Face","txtTimeLeft":"Time","panel":"Face"}})");
  auto& clock = Get<CountDownClock>("Clock");
  Object& panel = Find("Face");
  int acted = 0;
  clock.StartTimer(3, [&] { ++acted; });
  EXPECT_EQ(Get<Text>("Time").GetText(), "00:03");
  loop.Advance(1.5);
  EXPECT_EQ(Get<Text>("Time").GetText(), "00:02");
  clock.CloseTimer();
  loop.Advance(3);
  EXPECT_EQ(acted, 0);
  clock.StartTimer(3, [&] { ++acted; });
  loop.Advance(3.1);
  EXPECT_EQ(acted, 1);
  EXPECT_FALSE(panel.IsActive());
}

TEST_F(MachineTest, AShakeEndsWhereItBegan) {
  Load(R"({"name":"Box","at":[30,40],"legacy.CamShakeEffect":{"positionShake":[9,5,0],"fCycleCount":3.5}})");
  const Vector3 place(30, 40);
  auto& shake = Get<CamShakeEffect>("Box");
  for (int i = 0; i < 2; ++i) {
    float farthest = 0;
    loop.RunUntil(
        [&] {
          // Sampled at each check of the loop, since the box is back in its place by the time the
          // shake is over.
          farthest = std::max(farthest, (Find("Box").LocalPosition() - place).Length());
          return !shake.IsOn();
        },
        5);
    EXPECT_GT(farthest, 5);
    EXPECT_EQ(Find("Box").LocalPosition(), place);
    shake.Restart();
  }
}

TEST_F(MachineTest, CoinsAreThrownFromWhereTheFirstLies) {
  Load(R"({"name":"Spring","children":[{"name":"Coin","active":false,"at":[30,40],"legacy.TDCoin":{}}]})");
  Object& spring = Find("Spring");
  CoinSpringEffect(spring.FindChild("Coin")->Get<TDCoin>(), 1, 0.3);
  loop.Advance(0.1);
  // An assertion that ends the test, as the next line reads the second child. The first is the
  // inactive coin itself, lying at a height of 40.
  ASSERT_EQ(spring.Children().size(), 2);
  EXPECT_GT(spring.Children()[1]->LocalPosition().y, 41);
  loop.Advance(2);
  EXPECT_EQ(spring.Children().size(), 4);
  loop.Advance(5);
  EXPECT_EQ(spring.Children().size(), 1);
}

}  // namespace
}  // namespace tidewheel::legacy
