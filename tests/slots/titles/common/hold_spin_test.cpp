/*
 * Feeds hand-written server results to the storm_eye title and checks what the player sees:
 * labels, held symbols, merged blocks and errors. A test normally hands its events to BetOn, waits
 * for an object by its name and then reads labels or reels while the bet runs. Readings polls
 * labels until the bet is over, so nothing that must be seen during the bet can be looked for
 * after it. The last test leaves the machine out and drives the win frames on a gallery page
 * directly.
 */
#include "slots/titles/common/cells/win_frames.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

class HoldSpinTest : public SampleTitleTest {
 protected:
  void BetOn(std::string_view events) {
    // The events are a comma-separated list without brackets, so a caller can join further ones to
    // it. The bet_finish that is added here closes the bet.
    Visit("storm_eye",
          fmt::format(R"({{"win":3500000,"bet_standard":1000000,"events":[{},{{"type":"bet_finish"}}]}})",
                      events));
    // The result is written for a bet of 1,000,000 and the player bets 10,000, so amounts must
    // show at a hundredth: a score of 500000 reads 5,000.
    Game().SetOriginBet(10'000);
    Bet();
  }
  // What each label has read until the bet ended, for more than a moment where `atRest`.
  std::vector<std::string> Readings(const std::vector<std::string>& labels, bool atRest = false) {
    // For each label, `now` is the text of the last look, `noted` the last one that was accepted,
    // and `all` the readings so far, each followed by a space.
    std::vector<std::string> all(labels.size()), now = all, noted = all;
    std::vector<double> since(labels.size());
    EXPECT_TRUE(Until(
        [&] {
          for (size_t i = 0; i < labels.size(); ++i) {
            const std::string text = TextOf(labels[i]);
            if (std::exchange(now[i], text) != text) since[i] = Time::Now();
            // While an amount counts up, its text keeps changing and `since` moves along with it.
            // Only a text that has stood for 0.4 seconds gets past here, which leaves out the
            // numbers in between.
            if (atRest && Time::Now() - since[i] < 0.4) continue;
            // An empty text is put into `noted` but not written down, so the same text counts as a
            // new reading when it comes back after a gap.
            if (std::exchange(noted[i], text) == text || text.empty()) continue;
            all[i] += text.substr(0, text.find(' ')) + " ";
            // The times of all labels share one list, in the order in which the readings were
            // accepted. Each is the moment when the text appeared, not when it had stood long
            // enough.
            _times.push_back(since[i]);
          }
          return !Game().IsBetting().Current();
        },
        120));
    return all;
  }
  std::vector<double> _times;
};

// Each round names only the cells that are newly held. The first holds (0,0) and (1,1), its respin
// brings S2&5 to (2,2), the second round holds that, and the third adds nothing. The held count
// therefore goes 0, 2, 3, while the respins go from 3 down to 0.
constexpr const char* threeRounds = R"({"type":"spin",
  "result":[["S2&1","A1","A2"],["A3","S2&2","A4"],["B1","B2","B4"],["A1","A2","A3"],["B1","B2","B4"]],"rounds":[
  {"respin_times":3,"sticky_symbols":[[0,0],[1,1]],"respin":[["S2&1","A1","A2"],["A3","S2&2","A4"],["B1","B2","S2&5"],["A1","A2","A3"],["B1","B2","B4"]]},
  {"respin_times":2,"sticky_symbols":[[2,2]],"respin":[["S2&1","A1","A2"],["A3","S2&2","A4"],["B1","B2","S2&5"],["A1","A2","A3"],["B1","B2","B4"]]},
  {"respin_times":1,"sticky_symbols":[],"respin":[["S2&1","A1","A2"],["A3","S2&2","A4"],["B1","B2","S2&5"],["A1","A2","A3"],["B1","B2","B4"]]}]})";

TEST_F(HoldSpinTest, TheRespinsCountDownWhileTheHeldSymbolsCountUp) {
  BetOn(threeRounds);
  ASSERT_TRUE(Comes("HoldSpinStart"));
  EXPECT_NEAR(SecondsOf([&] { return Comes("Respins/Notice"); }), 4, 0.1);
  EXPECT_THAT(Readings({"Respins/Notice/Text", "Collected/Number"}), ElementsAre("3 2 1 0 ", "0 2 3 "));
  EXPECT_FALSE(Find("Respins/Notice"));
  // The held cells lie on the diagonal, so one number serves as reel and row. The held symbol
  // itself hangs under Floating of its reel, and the strip below it shows B3. Objects count reels
  // from 1, so Reel3 is reel 2 of the result.
  for (int held = 0; held < 3; ++held) EXPECT_EQ(Machine().GetSymbol(held, held)->Name(), "B3");
  EXPECT_EQ(Find("Reel3/Floating")->GetAllInChildren<Symbol>().at(0)->Name(), "S2&5");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(HoldSpinTest, BoltsAndTheJackpotAreCountedAtThePlayersBet) {
  BetOn(std::string(threeRounds) + R"(,{"type":"bolt_win","positions":[[0,0],[1,1],[2,2]],
        "scores":[500000,1000000,2000000],"total_win":3500000},{"type":"bolt_grand_jackpot","scores":7000000})");
  // The total adds up bolt by bolt: 500000, 1500000 and 3500000 at the server's bet are 5,000,
  // 15,000 and 35,000 here.
  EXPECT_THAT(Readings({"Total/Amount", "Grand/Amount"}, true),
              ElementsAre("5,000 15,000 35,000 ", "70,000 "));
  // Entries 1 and 2 are the second and third totals, as the jackpot's amount comes to rest after
  // them. Their distance is the time that one bolt takes.
  EXPECT_NEAR(_times.at(2) - _times.at(1), 1.7, 0.1);
}

TEST_F(HoldSpinTest, StopHurriesTheCounting) {
  BetOn(
      R"({"type":"spin","result":[["A1","A1","A2"],["A3","A3","A4"],["B1","B2","B4"],["A1","A2","A3"],["B1","B2","B4"]]},
        {"type":"bolt_win","positions":[[0,0],[1,1],[2,2]],"scores":[500000,1000000,2000000],"total_win":3500000})");
  ASSERT_TRUE(Comes("Total/Amount"));
  Tap("SpinControls/Stop");
  // Half a second is less than even one bolt takes at the usual pace, so the three can't have been
  // counted out.
  EXPECT_TRUE(Goes("Total/Amount", 0.5));
}

TEST_F(HoldSpinTest, AWinThatLacksSomethingIsAnErrorAndShowsNothing) {
  Visit("storm_eye");
  // In turn: no positions, fewer scores than positions, no scores at all, and a list where a
  // number belongs. Each must end its show quickly and leave an error, instead of holding up the
  // bet.
  for (const char* event :
       {R"({"type":"bolt_win","scores":[5],"total_win":5})",
        R"({"type":"bolt_win","positions":[[0,0]],"scores":[],"total_win":5})",
        R"({"type":"bolt_grand_jackpot"})", R"({"type":"bolt_grand_jackpot","scores":[5]})"}) {
    Task<> show = Play(event);
    EXPECT_TRUE(Until([&] { return !show.IsRunning(); }, 0.5)) << event;
    EXPECT_THAT(TakeErrors(), Not(IsEmpty())) << event;
  }
}

TEST_F(HoldSpinTest, FullReelsStandStillAndAHeldBlockGrows) {
  // Reel 0 is held in all three rows, so its respin is empty and it must not turn. The cell (1,2)
  // comes only with the first respin and completes the block of (0,1), (0,2), (1,1) and (1,2).
  BetOn(
      R"({"type":"spin","result":[["S2&1","S2&1","S2&1"],["A1","S2&1","A1"],["A1","A2","A3"],["A1","A2","A3"],["A1","A2","A3"]],
    "rounds":[{"respin_times":3,"sticky_symbols":[[0,0],[0,1],[0,2],[1,1]],"merge_symbols":[{"S2&1":[]},{"S2&1":[[0,1],[0,2],[1,1],[1,2]]}],
               "respin":[[],["A1","S2&1","S2&1"],["A1","A2","A3"],["A1","A2","A3"],["A1","A2","A3"]]},
              {"respin_times":3,"sticky_symbols":[[1,2]],"respin":[[],[],[],[],[]]}]})");
  ASSERT_TRUE(Until([&] { return Find("Respins/Notice") && Machine().Reels()[1]->IsSpinning(); }));
  EXPECT_FALSE(Machine().Reels()[0]->IsSpinning());
  ASSERT_TRUE(BetEnds());
  ASSERT_TRUE(Find("Merged/2x2"));
  // The block covers two reels and hangs on the left one, which is Reel1 by its object's name.
  EXPECT_THAT(Find("Merged/2x2")->Path(), HasSubstr("Reel1/Floating"));
  // A block outlives its own bet, so it is the next one that has to clear it away.
  Bet();
  Pass(0.5);
  EXPECT_FALSE(Find("Merged/2x2"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(HoldSpinTest, RoundsThatWereBookedAreNotPlayedAgain) {
  BetOn(threeRounds);
  ASSERT_TRUE(Comes("Respins/Notice"));
  // Signing in during the rounds drops the show halfway. The result was already booked in full, so
  // entering again must neither start it anew nor leave a bet open.
  SignIn();
  Enter("storm_eye");
  EXPECT_FALSE(Comes("HoldSpinStart", 8));
  EXPECT_FALSE(Game().IsBetting().Current());
}

TEST_F(HoldSpinTest, TheWinFramesOfTheGalleryShowAmountsAndLetters) {
  OpenGallery("Sticky");
  auto& frame = *Find("Sticky/Frame")->Get<RaduZuzurWinningFrameController>();
  frame.Show(1000);
  // The four digits of 1000 are sprites of their own number, and sprite 10 stands between the
  // thousands and the rest.
  const std::string digits = "<sprite=1><sprite=10><sprite=0><sprite=0><sprite=0>";
  Text& amount = *Find("Frame/Amount")->Get<Text>();
  EXPECT_EQ(amount.GetText(), digits);
  frame.Show(0);
  // Zero leaves the old text in place. What changes is that the feature is shown and the amount is
  // hidden.
  EXPECT_EQ(amount.GetText(), digits);
  EXPECT_TRUE(Find("Frame/Feature") && !Find("Frame/Coins") && !Find("Frame/Amount"));
  Find("Sticky/Letters")->Get<ReplaceHintController>()->SetLetters({"B3", "A1", "B3"});
  EXPECT_TRUE(Find("Letters/J") && !Find("Letters/Q") && !Find("Letters/K"));
  // Three names bring one error, and the B3 that comes twice doesn't add another.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Invalid Letter")));
}

}  // namespace

}  // namespace tidewheel::legacy
