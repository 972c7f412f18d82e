/*
 * Moves a sensor from place to place and checks which bodies it is told of. The fixture's handler
 * gathers the names of those it meets in one text, and EnteredAt sets the place, runs one frame
 * and takes that text away, so an answer covers a single step. Contacts last from step to step, so
 * the order of the places matters.
 */
#include "engine/physics/trigger.h"

#include "tests/engine/physics/bodies.h"

namespace tidewheel {

namespace {

// A long body that stands upright at the origin, a round one behind it, one of another group, and a sensor.
class Contacts : public BodiesTest {
 protected:
  Contacts()
      : BodiesTest(R"(
      {"name": "Round", "at": [0, 60, 900], "Trigger": {"group": "fish", "size": [20, 20]}},
      {"name": "Long", "at": [0, 0, 5], "turn": 90, "scale": 2, "Trigger": {"group": "fish", "size": [50, 10]}},
      {"name": "Other", "Trigger": {"group": "rocks", "size": [500, 500]}},
      {"name": "Probe", "at": [300, 0], "Sensor": {"meets": "fish", "radius": 5}})") {
    probe = world.FindByName("Probe");
    hearing =
        probe->Get<Sensor>()->Entered.Subscribe([this](Trigger& met) { heard += met.GetObject().Name(); });
  }
  std::string EnteredAt(Vector2 place) {
    probe->SetPosition(place);
    loop.Frame(0.01);
    return std::exchange(heard, {});
  }

  Object* probe;
  std::string heard;
  Subscription hearing;
};

TEST_F(Contacts, AreToldOnceUntilTheTwoHaveParted) {
  // Turned and scaled, Long is 20 wide and 100 high with round ends, and the sensor adds 5: x = 16
  // misses it (10 + 5 = 15) and 14 meets it. At (14, -50) the centre of its lower end, (0, -40),
  // is 17.2 away, so they part; at (0, -54) it is 14 away, and Long is told anew.
  const std::pair<Vector2, const char*> way[] = {{{16, 0}, ""},      {{14, 0}, "Long"}, {{0, 30}, ""},
                                                 {{0, 50}, "Round"}, {{14, -50}, ""},   {{0, -54}, "Long"}};
  for (auto [place, entered] : way) EXPECT_EQ(EnteredAt(place), entered) << place.x << ' ' << place.y;
}

TEST_F(Contacts, AHandlerMayTakeEitherSideAway) {
  Subscription hiding = probe->Get<Sensor>()->Entered.Subscribe([this] { probe->SetActive(false); });
  EXPECT_EQ(EnteredAt({0, 50}), "Round");
  // The assignment ends the former subscription. Both bodies touch the sensor here, so Long must
  // be dropped from the same frame's contacts once Round's handler has destroyed it.
  hiding = probe->Get<Sensor>()->Entered.Subscribe([this] { world.FindByName("Long")->DestroyNow(); });
  probe->SetActive(true);
  EXPECT_EQ(EnteredAt({0, 50}), "Round");
}

TEST_F(Contacts, ACastFindsTheNearestFirst) {
  std::string found;
  // The point is 26.9 from Round's centre and from that of Long's upper end alike, so it is depth
  // that puts Long (5) before Round (900).
  for (Trigger* each : Trigger::SphereCast("fish", {25, 50}, 18)) found += each->GetObject().Name();
  EXPECT_EQ(found, "LongRound");
}

}  // namespace

}  // namespace tidewheel
