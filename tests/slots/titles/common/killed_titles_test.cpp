#include <random>

#include "account/current_user.h"
#include "engine/controls/button.h"
#include "slots/titles/twin_stars/twin_star_slots.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

struct KilledBet {
  std::string game, deal;
  int mode = 0;  // that the player chooses, where he is asked
};

class KilledTitleTest : public SampleTitleTest, public WithParamInterface<KilledBet> {
 protected:
  static constexpr int64_t stake = 2000;

  void Begin() {
    Visit(GetParam().game, '"' + GetParam().deal + '"');
    Game().SetOriginBet(stake);
    const int64_t before = Game().SpinResult().Id();
    Bet();
    ASSERT_TRUE(Until([&] { return Game().SpinResult().Id() != before; }));
  }
  // Until the bet ends, or for so long. He thinks for four seconds before he picks or chooses.
  double PlayOn(double seconds = 300) {
    const std::string choice = fmt::format("Choice/{}/Pick", GetParam().mode);
    double played = 0, thought = 0;
    for (; played < seconds && Game().IsBetting().Current(); played += 0.1, Pass(0.1)) {
      Object* offer = Find(GetParam().mode ? choice : "leftLion");
      thought = offer && offer->Get<Button>()->IsInteractable() ? thought + 0.1 : 0;
      if (thought > 4) offer->Get<Button>()->Clicked().Raise();
      if (GetParam().mode && Game().SpinResult().FreePlayed() > 0)
        EXPECT_EQ(dynamic_cast<twin_stars::TwinStarSlots&>(Machine()).FreeMode, GetParam().mode);
    }
    return played;
  }
  int64_t Booked(const char* reason) { return ServerKeeps("totals")["coin"][reason].Integer(); }
  void ExpectOneBalance() {
    ASSERT_FALSE(Game().IsBetting().Current()) << "the bet doesn't end";
    Pass(3);
    EXPECT_EQ(Get<account::CurrentUserBalance>().Coin().Current(),
              ServerKeeps("player")["balance"]["coin"].Integer());
  }
};

// The same bet is played once in peace, and must then cost and win the same wherever it is cut off.
// TITLE_KILLS=10 for the long form, and SEED for other moments.
TEST_P(KilledTitleTest, TheBetGoesOnAndNoCoinIsLostOrDoubled) {
  std::mt19937_64 random(Repeats("SEED", 1));
  Begin();
  const double length = PlayOn();
  ExpectOneBalance();
  const int64_t paid = Booked("bets"), won = Booked("wins");
  ASSERT_EQ(paid, -stake);
  ASSERT_GT(won, 0);

  for (int kill = 1; kill <= Repeats("TITLE_KILLS", 1) && !HasFailure(); ++kill) {
    Begin();
    const double moment = PlayOn(std::uniform_real_distribution(0.0, length - 1)(random));
    SCOPED_TRACE(fmt::format("killed after {:.1f} s of {:.1f}", moment, length));
    const bool wasLast = !Game().SpinResult().FindEvent("bet_finish").IsNone();
    const bool wasOpen = GetParam().mode && !wasLast && Game().SpinResult().FreeSpins() == 0;
    SignIn();
    Enter(GetParam().game);
    if (wasOpen) ASSERT_TRUE(Comes("Choice", 5));
    if (wasLast) EXPECT_FALSE(Until([&] { return Machine().Reels()[4]->IsSpinning(); }, 6)) << "played again";
    Pass(1);
    PlayOn();
    ExpectOneBalance();
    EXPECT_EQ(Booked("bets"), (kill + 1) * paid);
    EXPECT_EQ(Booked("wins"), (kill + 1) * won);
    EXPECT_THAT(TakeErrors(), IsEmpty());
    RecordProperty(fmt::format("kill{}", kill), fmt::format("{:.1f} s, {}", moment,
                                                            wasLast   ? "last result"
                                                            : wasOpen ? "choice"
                                                                      : "free spins"));
  }
}

INSTANTIATE_TEST_SUITE_P(Content, KilledTitleTest,
                         Values(KilledBet{"storm_eye", "hold"}, KilledBet{"lion_lanterns", "lions"},
                                KilledBet{"lion_lanterns", "free"}, KilledBet{"moon_rabbit", "free", 1},
                                KilledBet{"comet_run", "free", 2}),
                         [](const auto& each) { return each.param.game + "_" + each.param.deal; });

}  // namespace

}  // namespace tidewheel::legacy
