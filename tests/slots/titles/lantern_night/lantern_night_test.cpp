/*
 * Follows queued free rounds over restarts, and a scatter animation that outlives its bet. The
 * first test gives the server a run of four results and signs in anew between them, so the row of
 * labels has to be rebuilt from the stack in the last result. The second hurries the show, sees
 * the bet end while the lightning still moves, and then stops it with a spin.
 */
#include "engine/particles/particles.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/text.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::lantern_night {
namespace {

using namespace testing;

constexpr const char* columns =
    R"([["S","B1","B2"],["A1","S","B3"],["B4","A2","S"],["B1","B2","B3"],["A3","A4","A5"]])";

class LanternNightTest : public legacy::SampleTitleTest {
 protected:
  static std::string FreeResult(std::string_view stack, std::string_view events) {
    return fmt::format(R"({{"win":0,"bet_standard":10000,"game":{{"freespins":9,"free_stack":{}}},
        "events":[{{"type":"spin","result":{},"lines":[]}}{}]}})",
                       stack, columns, events);
  }
  // Reads in child order. A round added during play goes to the front, so [2,5,10] becomes 10K 5K
  // 2K, whereas after a restart the row stands in the order of the stack.
  std::string Labels() {
    std::string text;
    for (Text* each : Find("Stack/Row")->GetAllInChildren<Text>()) text += each->GetText() + " ";
    return text;
  }
  void Restart() {
    SignIn();
    Enter("lantern_night");
  }
};

TEST_F(LanternNightTest, TheRoundsWaitInARowAlsoOverARestart) {
  Visit("lantern_night",
        fmt::format(R"({{"run":[{},{},{},{}]}})", FreeResult("[2,5,10]", R"(,{"type":"freespin_begin"})"),
                    FreeResult("[2,5,10,3,4]", R"(,{"type":"more_freespin","additional_stack":[3,4]})"),
                    FreeResult("[5,10,3,4]", R"(,{"type":"pop_free"})"), FreeResult("[5,10,3,4]", "")));
  // Labels are stack numbers times this bet: 2 gives 2K.
  Game().SetOriginBet(1000);
  Bet();
  ASSERT_TRUE(Until([&] { return Labels() == "10K 5K 2K "; }));
  Restart();
  EXPECT_EQ(Labels(), "2K 5K 10K ");
  EXPECT_EQ(Find("Lacquer")->Get<AlphaGroup>()->GetAlpha(), 0);
  ASSERT_TRUE(Until([&] { return Labels() == "4K 3K 2K 5K 10K "; }));
  ASSERT_TRUE(Until([&] { return Labels() == "4K 3K 5K 10K "; }));
  ASSERT_TRUE(Comes("FreeSpinBegin", 2));
  EXPECT_TRUE(Shows("5"));
  EXPECT_EQ(Find("Stack/Row")->AnchoredPosition().x, -Find("Stack/Row")->Size().x);

  Restart();
  EXPECT_EQ(Labels(), "5K 10K 3K 4K ");
  const int64_t popped = Game().SpinResult().Id();
  // No Bet is made here; the free spins have to go on by themselves after the restart.
  EXPECT_TRUE(Until([&] { return Game().SpinResult().Id() > popped; }, 5));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(LanternNightTest, TheNextSpinEndsAScatterShowThatWasHurried) {
  Visit("lantern_night",
        BetOf(fmt::format(R"({{"type":"spin","result":{},"lines":[],"scatters":[[0,0],[1,1],[2,2]]}})",
                          columns)));
  Object& lightning = *Find("Lightning");
  const Vector3 rest = lightning.Position();
  Bet();
  ASSERT_TRUE(Until([&] { return lightning.Position() != rest; }));
  const Vector3 first = lightning.Position();
  Get<slots::IFastSpinManager>().SpeedUpCurrentStep();
  ASSERT_TRUE(Until([&] { return !Game().IsBetting().Current(); }, 1));
  ASSERT_TRUE(Until([&] { return lightning.Position() != first; }, 2));  // it goes on
  // Taken right before the spin with no frame between, so any later move of the lightning would
  // show as a difference.
  const Vector3 second = lightning.Position();
  Machine().StartSpin();
  Pass(4);
  EXPECT_EQ(lightning.Position(), second);
}

}  // namespace
}  // namespace tidewheel::lantern_night
