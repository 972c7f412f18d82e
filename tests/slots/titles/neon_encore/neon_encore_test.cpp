/*
 * Feeds the title scripted results for its equalizer, heart locks, light chaser, wheel and
 * bottles, and checks timing, shown texts and the amounts by which the win meter rises. Result and
 * Bonus build the JSON of one bet, Visit loads a list of them, and each Bet plays the next one. A
 * test then waits for the feature's window, acts on it where a tap is needed, and lets Prizes or
 * BetEnds run the bet to its end. Errors that were logged are collected with TakeErrors, which
 * several tests expect to be empty.
 */
#include "engine/ui/graphics/text.h"
#include "slots/titles/neon_encore/equalizer_slots.h"
#include "slots/titles/neon_encore/heart_slots.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::neon_encore {

namespace {

using namespace testing;

// At the standard bet, so that amounts are those of the server.
class NeonEncoreTest : public legacy::SampleTitleTest {
 protected:
  // Bets of these results, in their order.
  void Visit(const std::string& results) {
    SampleTitleTest::Visit("neon_encore", results);
    Game().SetOriginBet(10'000);
  }
  static std::string Result(std::string_view mode, std::string_view spin, std::string_view more = "",
                            int win = 0) {
    // The spin text lands inside the spin event and the other text after it in the list of events,
    // so both must begin with a comma unless they are empty.
    return fmt::format(R"({{"mode":"{}","win":{},"bet_standard":10000,"events":[{{"type":"spin","win":0{}}}{},
                           {{"type":"score"}},{{"type":"bet_finish"}}]}})",
                       mode, win, spin, more);
  }
  static std::string Bonus(std::string_view event, int win = 0) { return Result("normal", "", event, win); }

  // What the meter rises by while the bet lasts, one prize after the other.
  std::vector<int64_t> Prizes(const std::function<void()>& inEachFrame = [] {}) {
    // Counting starts from zero and not from the present meter, so a win that is already there
    // when this is called becomes the first entry. A drop of the meter is not recorded but sets
    // the level from which the next rise is measured. A meter that goes 100, 200, 260 gives 100,
    // 100, 60.
    std::vector<int64_t> prizes;
    int64_t last = 0;
    EXPECT_TRUE(Until(
        [&] {
          inEachFrame();
          const int64_t now = Game().Win();
          if (now > last) prizes.push_back(now - last);
          last = now;
          return !IsBetting();
        },
        400));
    return prizes;
  }
  std::string Written(std::string_view label) { return Find(label)->Get<Text>()->GetText(); }
  std::string OpenLocks() {
    std::string open;
    for (HeartLock* each : Find("Hearts/Locks")->GetAllInChildren<HeartLock>())
      open += each->IsUnlocked() ? '+' : '-';
    return open;
  }
};

TEST_F(NeonEncoreTest, TheWindowsOfTheEqualizerFollowItsSongAndSettleOneAfterTheOther) {
  Visit(Result("equalizer", R"(,"reels_length":[6,3,1,3,6],"multiplier":3)"));
  Bet();
  EXPECT_NEAR(SecondsOf([&] { return Comes("Equalizer"); }), 0.8, 0.1);
  const std::vector<Ref<legacy::Reel>>& reels = Find("Equalizer")->Get<ZandrellesEqualizerSlots>()->Reels();
  ASSERT_TRUE(Until([&] { return reels[0]->IsSpinning(); }));
  const double began = Time::Now();

  std::vector<double> stops;
  std::vector<Subscription> watched;
  for (const Ref<legacy::Reel>& each : reels)
    watched.push_back(each->OnRenderFinalMove.Subscribe([&] { stops.push_back(Time::Now() - began); }));
  std::set<int> heights;
  std::string badge;
  ASSERT_TRUE(Until([&] {
    // Heights are gathered until the first reel stops and cut to whole units, so more than 20
    // different values show that the window glides instead of jumping between a few sizes.
    if (stops.empty()) heights.insert(static_cast<int>(reels[0]->GetObject().Size().y));
    badge = Find("Equalizer/Badge")->Get<Animator>()->State();
    return stops.size() == 5;
  }));
  EXPECT_EQ(badge, "Double-3");
  EXPECT_GT(heights.size(), 20);
  for (int reel = 0; reel < 5; ++reel)
    EXPECT_NEAR(stops[reel], 5.3 + 0.35 * reel, 0.35) << reel;  // it rolls on to its result

  ASSERT_TRUE(BetEnds());
  Pass(0.5);
  // One row is 60.61 high, so the lengths 6, 3, 1, 3, 6 of the result give 363.66, 181.83, 60.61,
  // 181.83 and 363.66.
  const float rows[] = {363.66f, 181.83f, 60.61f, 181.83f, 363.66f};
  for (int reel = 0; reel < 5; ++reel)
    EXPECT_NEAR(reels[reel]->GetObject().Size().y, rows[reel], 0.01) << reel;
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(NeonEncoreTest, WhoComesBackFindsTheLocksAsTheyWere) {
  // The placeholders are, in order, the games left, the games played, the positions of the hearts,
  // the number of open locks and further events with a leading comma.
  constexpr auto game =
      R"({{"mode":"heart","win":0,"bet_standard":10000,"game":{{"freespins":{},"free_played":{}}},
      "events":[{{"type":"spin","win":0,"result":[["H","B1","B1","B1"],["B2","B2","B2","B2"],["B1","B1","B1","B1"],["B2","B2","B2","B2"],["B1","B1","B1","B1"]],
                "heart_pos":[{}],"unlocked":{}}}{}]}})";
  Visit(fmt::format(R"({{"run":[{},{},{}]}})",
                    fmt::format(game, 2, 0, "[0,0],[1,0]", 2, R"(,{"type":"freespin_begin","times":2})"),
                    fmt::format(game, 1, 1, "[0,0]", 3, ""),
                    fmt::format(game, 0, 2, "", 3, R"(,{"type":"heart_total_win"},{"type":"bet_finish"})")));
  Bet();
  ASSERT_TRUE(Comes("FreeSpinBegin"));
  Pass(1);
  SignIn();
  Enter("neon_encore");
  ASSERT_TRUE(Comes("Hearts"));
  // Locks open from the right: 2 unlocked ones read "---++". That is the state of the first
  // result, and the third lock opens only when the second result, with 3 unlocked, is played after
  // the return.
  EXPECT_EQ(OpenLocks(), "---++");
  ASSERT_TRUE(Until([&] { return OpenLocks() != "---++"; }));
  EXPECT_EQ(OpenLocks(), "--+++");
  EXPECT_TRUE(BetEnds());
}

TEST_F(NeonEncoreTest, TheLightStopsOnTheCellThatTheServerHasNamedAndThenTheCreditsRise) {
  Visit(Bonus(
      R"(,{"type":"chaser_bonus","credits_config":[[100,200],[300,400]],"result":["credit_1","credit_0"]})",
      500));
  Bet();
  ASSERT_TRUE(Comes("Chaser/Start"));
  Pass(1);
  Tap("Chaser/Start");
  // The result "credit_1" picks index 1 of the first list, [100,200], hence 200. Until then the
  // meter must not show that amount.
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return Game().Win() == 200; }); }), 7, 0.4);
  // After the first stop the cells change to the second list, [300,400], of which "credit_0" wins
  // 300.
  ASSERT_TRUE(Until([&] { return TextOf("Cell2/Credit") == "400"; }));
  EXPECT_EQ(TextOf("Cell0/Credit"), "300");
  // The meter already stands at 200 here, which Prizes reports as its first rise. With the 300
  // that follows, the sum is the 500 of the result.
  EXPECT_THAT(Prizes(), ElementsAre(200, 300));
  EXPECT_EQ(Find("Chaser"), nullptr);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(NeonEncoreTest, TheWheelSpinsByItselfAndCountsTheSpinsThatItWins) {
  Visit(Bonus(R"(,{"type":"bonus_game","game_name":"wheel","win":700,"start":{"index":0},
      "initial":[{"type":"credit","bg":"plain","credit":300},{"type":"add_spins","bg":"plus","add_spins":2},{"type":"credit","bg":"cool","credit":400}],
      "rounds":[{"type":"credit","index":0,"result":0},{"type":"add_spins","index":1,"result":2},{"type":"credit","index":2,"result":0}]})",
              700));
  Bet();
  ASSERT_TRUE(Comes("Wheel/Start"));
  const double began = Time::Now();
  std::vector<std::string> told;
  double closed = 0;
  const std::vector<int64_t> prizes = Prizes([&] {
    // Keeps the time of the first frame without the window, and returns before the counter is
    // read, because Written dereferences whatever Find gives it.
    if (!Find("Wheel/Start")) return void(closed = closed ? closed : Time::Now());
    const std::string counter = Written("Counter/Remains") + Written("Counter/Totals");
    if (!counter.empty() && (told.empty() || told.back() != counter)) told.push_back(counter);
  });
  EXPECT_THAT(prizes, ElementsAre(300, 400));
  // Entries are added only when the text changes. The wheel starts with 3 spins, and the second
  // round adds 2, so the third spin is counted as 3 of 5.
  EXPECT_THAT(told, ElementsAre("<sprite=1><sprite=3>", "<sprite=2><sprite=3>", "<sprite=3><sprite=5>"));
  EXPECT_NEAR(closed - began, 54.6, 0.4);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(NeonEncoreTest, GreenBottlesMultiplyWhatFollowsAndTheThirdRedOneIsTheLast) {
  // The extra rounds come after the third red bottle. They must never be paid, so a 900 or a
  // multiple of it among the prizes would show that the game went on too long.
  auto game = [](int further) {
    std::string rounds;
    while (further-- > 0) rounds += R"(,{"bottle_type":"normal","credit":900})";
    return Bonus(R"(,{"type":"bonus_game","game_name":"bottle","config":[2,3],"win":365,"rounds":[
      {"bottle_type":"normal","credit":100},{"bottle_type":"green","credit":50},{"bottle_type":"red","credit":30},
      {"bottle_type":"green","credit":10},{"bottle_type":"red","credit":20},{"bottle_type":"red","credit":5})" +
                     rounds + "]}",
                 1000);
  };
  Visit(game(1) + "," + game(8));  // then more than there are bottles
  for (int visit = 0; visit < 2; ++visit) {
    Bet();
    ASSERT_TRUE(Comes("Bottles"));
    const std::vector<int64_t> prizes = Prizes([&] {
      // Opens at most one bottle per frame: the first button named "Tap" that can be pressed.
      // Which bottle it is does not matter, since the rounds come in the order of the server.
      for (Button* each : Find("Screen")->GetAllInChildren<Button>()) {
        if (each->GetObject().Name() == "Tap" && each->IsInteractable()) return each->Clicked().Raise();
      }
    });
    // The last is what the result has won besides.
    EXPECT_THAT(prizes, ElementsAre(100, 100, 60, 30, 60, 15, 635)) << visit;
    EXPECT_EQ(Find("Bottles"), nullptr);
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// Whatever the server sends, the window closes and the reels come back.
TEST_F(NeonEncoreTest, ABetWithAFaultyShowGoesOnAndIsSettled) {
  const std::string cases[] = {
      Bonus(R"(,{"type":"bonus_game","game_name":"bottle","win":7})", 7),
      Bonus(R"(,{"type":"bonus_game","game_name":"chaser_prizes","credits":[1,2],"result":99,"win":7})", 7),
      Bonus(R"(,{"type":"bonus_game","game_name":"wheel","rounds":[{"type":"credit","index":0}],"win":7})",
            7),
      Bonus(R"(,{"type":"bonus_game","game_name":"another"})", 7),
      Bonus(R"(,{"type":"chaser_bonus","credits_config":[[1]],"result":["","nobody"]})", 7),
      Result("heart", R"(,"heart_pos":[[0,0],[9,9]],"add_free_time":2)", "", 7),
      Result("normal", R"(,"respin":[[],[],[],[],[]])", "", 7),
      Result("normal", R"(,"respin":[[],[],[],[],[],["A2"]])", "", 7),
      Result("equalizer", "", "", 7),
  };
  std::string all;
  for (const std::string& each : cases) all += (all.empty() ? "" : ",") + each;
  Visit(all);
  // All cases share one visit, so whatever one of them leaves behind meets the next. The JSON is
  // printed on failure to tell which case it was.
  for (const std::string& each : cases) {
    Bet();
    ASSERT_TRUE(BetEnds()) << each;
    // The 7 is the win of the whole result, which has to stay pending even if the show that should
    // present it cannot be played.
    EXPECT_EQ(Game().PendingWin(), 7) << each;
    EXPECT_EQ(Find("Machines")->Get<AlphaGroup>()->GetAlpha(), 1) << each;
    for (const char* window : {"Chaser", "Prizes", "Bottles", "Screen/Wheel"})
      EXPECT_EQ(Find(window), nullptr) << each;
    Pass(0.5);
  }
}

}  // namespace

}  // namespace tidewheel::neon_encore
