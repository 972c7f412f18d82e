/*
 * Plays a bet to its end once, then cuts the same bet off at random moments by signing in again,
 * and checks that stake and win are booked exactly once each time. The bets come from the deals
 * that are marked "killed". Settled fixes every draw beforehand, so that all plays can be
 * compared; Begin places the bet, PlayOn acts for the player, and ExpectOneBalance compares the
 * balance shown with the server's. These run in that order, for the peaceful play as well as for
 * what follows a kill.
 */
#include <random>

#include "account/current_user.h"
#include "core/data/json_fields.h"
#include "server/slots/deals.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/modes/play_look.h"
#include "tests/slots/titles/common/house_deals.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

struct KilledBet {
  std::string game, deal;
  int mode = 0;  // that the player chooses, where he is asked
};

// Those whose title says that they are to be "killed".
std::vector<KilledBet> KilledBets() {
  std::vector<KilledBet> bets;
  for (auto [game, file] : HouseDeals().Members()) {
    for (const Json& deal : file["results"]) {
      if (deal["killed"].IsNone()) continue;
      // The mark is either true, for a bet in which nothing is chosen, or the number of the mode
      // to choose. So true gives 0 and 7 gives 7.
      const int mode = deal["killed"] == true ? 0 : FromJson<int>(deal["killed"]);
      bets.push_back({std::string(game), deal["name"].Text(), mode});
    }
  }
  return bets;
}

class KilledTitleTest : public SampleTitleTest, public WithParamInterface<KilledBet> {
 protected:
  static constexpr int64_t stake = 2000;

  // The deal with nothing left to luck: it is the same in each bet.
  std::string Settled() {
    // The same seed gives the same deal, and SEED gives another.
    std::mt19937_64 random(Repeats("SEED", 1));
    server::Dealer dealer(HouseDeals()[GetParam().game], Json::Object(), random);
    const Json run = dealer.DealNamed(GetParam().deal);
    const std::string mode = std::to_string(GetParam().mode);
    // The last result of a run may offer a table of free modes. The mode is then chosen here
    // already, and the games that follow it are searched in the same way, as they may end in a
    // further choice. The loop ends at a run that offers none.
    for (Json results = run; !results.IsNone();) {
      const Json last = results[results.Size() - 1], table = last["free_modes"];
      results = {};
      if (table.IsNone()) break;
      const auto [game, chosen] = dealer.Choose(table, mode);
      const Json deals = Json::Array({Json::Object({{"game", game}, {"run", chosen}})});
      // The table's name is replaced by a table with just one mode and one deal, so nothing is
      // left to draw. The change must reach `run` through `last`, since `run` is what gets written
      // out.
      last.Set("free_modes", Json::Object({{mode, deals}}));
      results = chosen;
    }
    return Json::Object({{"run", run}}).Write();
  }

  void Begin() {
    Visit(GetParam().game, Settled());
    // This has to come before the bet, while no button of a pick or choice is offered yet.
    NoteButtonsAtRest();
    Game().SetOriginBet(stake);
    const int64_t before = Game().SpinResult().Id();
    Bet();
    // Until the new result is there, the old one would be taken for this bet by whatever looks at
    // SpinResult next.
    ASSERT_TRUE(Until([&] { return Game().SpinResult().Id() != before; }));
  }
  FreeModeChoice* Choice() {
    for (Object* root : World::Get().ActiveScene().Roots()) {
      for (FreeModeChoice* each : root->GetAllInChildren<FreeModeChoice>(true)) return each;
    }
    return nullptr;
  }
  Button* Offered() {
    if (GetParam().mode && Choice()) {
      Button& button = Choice()->ButtonOf(GetParam().mode);
      // While the button of the mode is there it is the only candidate. If it can't be pressed
      // yet, the answer is none, so that no other button is clicked in its place.
      if (button.IsRunning()) return button.IsInteractable() ? &button : nullptr;
    }
    const std::vector<Button*> offered = OfferedButtons();
    return offered.empty() ? nullptr : offered[0];
  }
  // Until the bet ends, or for so long. He thinks for four seconds before he picks or chooses.
  double PlayOn(double seconds = 300) {
    double played = 0, thought = 0;
    int64_t shown = Game().SpinResult().Id();
    for (; played < seconds && Game().IsBetting().Current(); played += 0.1, Pass(0.1)) {
      Button* offer = Offered();
      // The time starts over whenever nothing is offered. After four seconds the click is repeated
      // at each step for as long as an offer stands.
      thought = offer ? thought + 0.1 : 0;
      if (thought > 4) offer->Clicked().Raise();
      // The look is compared once for each new result, not at each step.
      if (std::exchange(shown, Game().SpinResult().Id()) != shown) ExpectSameLook();
    }
    return played;
  }
  // In each free game, as it was the first time.
  void ExpectSameLook() {
    for (Object* root : World::Get().ActiveScene().Roots()) {
      for (PlayLook* look : root->GetAllInChildren<PlayLook>()) {
        const int game = Game().SpinResult().FreePlayed();
        const std::string mode = look->Mode().Current();
        // emplace keeps an entry that exists, so the mode seen first for a free game is the
        // measure for all later plays. The map lasts for the whole test, so the peaceful play sets
        // it.
        EXPECT_EQ(_looks.emplace(game, mode).first->second, mode) << "free game " << game;
      }
    }
  }
  int64_t Booked(const char* reason) { return ServerKeeps("totals")["coin"][reason].Integer(); }
  void ExpectOneBalance() {
    ASSERT_FALSE(Game().IsBetting().Current()) << "the bet doesn't end";
    // The balance shown gets a moment to catch up after the bet.
    Pass(3);
    EXPECT_EQ(Get<account::CurrentUserBalance>().Coin().Current(),
              ServerKeeps("player")["balance"]["coin"].Integer());
  }

  std::map<int, std::string> _looks;
};

// The same bet is played once in peace, and must then cost and win the same wherever it is cut off.
// TITLE_KILLS=10 for the long form, and SEED for other moments.
TEST_P(KilledTitleTest, TheBetGoesOnAndNoCoinIsLostOrDoubled) {
  std::mt19937_64 random(Repeats("SEED", 1));
  Begin();
  const double length = PlayOn();
  ExpectOneBalance();
  // The totals go on adding up over the plays, so those of the peaceful one are the unit. After
  // the first kill the bets must stand at 2 * -2000 = -4000.
  const int64_t paid = Booked("bets"), won = Booked("wins");
  ASSERT_EQ(paid, -stake);
  // With a win of nothing, a lost or doubled win could not be noticed.
  ASSERT_GT(won, 0);

  for (int kill = 1; kill <= Repeats("TITLE_KILLS", 1) && !HasFailure(); ++kill) {
    Begin();
    // The cut falls at least a second before the end of the peaceful play, so the bet should still
    // be running.
    const double moment = PlayOn(std::uniform_real_distribution(0.0, length - 1)(random));
    SCOPED_TRACE(fmt::format("killed after {:.1f} s of {:.1f}", moment, length));
    // Both are read before signing in, while the result that was cut off is still at hand. With
    // bet_finish in it, the server has no more to give and nothing may play again. Without it, and
    // with no free spins left to play, the choice was still pending and has to open again.
    const bool wasLast = !Game().SpinResult().FindEvent("bet_finish").IsNone();
    const bool wasOpen = GetParam().mode && !wasLast && Game().SpinResult().FreeSpins() == 0;
    SignIn();
    Enter(GetParam().game);
    if (wasOpen) ASSERT_TRUE(Until([&] { return Offered(); }, 15)) << "the choice doesn't open again";
    if (wasLast) EXPECT_FALSE(Until([&] { return IsBetting(); }, 6)) << "played again";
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

// The names must be unique and made of letters, digits and underscores, as GoogleTest demands, so
// this holds for the games and deals as well. The deals are read before the first test runs.
INSTANTIATE_TEST_SUITE_P(Content, KilledTitleTest, ValuesIn(KilledBets()),
                         [](const auto& each) { return each.param.game + "_" + each.param.deal; });

}  // namespace

}  // namespace tidewheel::legacy
