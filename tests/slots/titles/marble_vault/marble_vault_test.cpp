/*
 * Tests a title whose balls fall from wheels through a swinging chute into three buckets, and
 * whose window opens for more rows. Most tests hand one event to Play and look at the scene while
 * its task runs; the reel tests set results on the machine directly, and the last ones go through
 * whole bets. Where the balls lie is measured from their positions, not asked of the game, so a
 * ball that was merely announced doesn't count.
 */
#include "engine/controls/button.h"
#include "slots/titles/marble_vault/bonus_game.h"
#include "slots/titles/marble_vault/slots.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::marble_vault {

namespace {

using namespace testing;

// At a bet of 10,000.
class MarbleVaultTest : public legacy::SampleTitleTest {
 protected:
  // Hides the inherited Visit, hence the qualified call. The amounts below rest on the bet set
  // here: a pays of 26 reads 260,000.
  void Visit(std::string_view first = "") {
    SampleTitleTest::Visit("marble_vault", first);
    Game().SetOriginBet(10'000);
  }
  // Whether the upper half of the window stands up.
  bool IsOpen() { return Find("Window/Upper")->LocalAngles().x < 0.1f; }
  std::string Lit() {
    std::string names;
    for (legacy::Symbol* each : Find("Reels/Strips")->GetAllInChildren<legacy::Symbol>()) {
      Object* light = each->GetObject().FindChild("KeyLight");
      if (light && light->IsActive()) names += each->Name();
    }
    return names;
  }
  // Needs no server, as the result goes straight to the machine once it spins. The last 0.1 s lets
  // what follows the stop take effect. A failed wait leaves only this helper, and the calling test
  // goes on.
  void Spin(const legacy::Layout& result) {
    Machine().StartSpin();
    Machine().SetResult(result);
    ASSERT_TRUE(Until([&] {
      return std::ranges::none_of(Machine().Reels(), [](auto& each) { return each->IsSpinning(); });
    }));
    Pass(0.1);
  }

  // The balls of the wheels, and those that lie in each bucket.
  std::vector<DurizOdirOdozevaBall*> Balls() {
    return Find("Bonus/Stage")->GetAllInChildren<DurizOdirOdozevaBall>();
  }
  std::vector<int> BallsInBuckets() {
    constexpr float edges[] = {-196, -58, 58, 196};
    std::vector<int> counts(3);
    for (DurizOdirOdozevaBall* ball : Balls()) {
      const Vector3 at = Find("Stage/Buckets")->PointToLocal(ball->GetObject().Position());
      // Edges belong to no bucket. A ball at x 100 and y 0 lies between 58 and 196 and so counts
      // for bucket 2; one still 70 or more above or below the middle counts nowhere.
      for (int i = 0; i < 3; ++i) counts[i] += at.x > edges[i] && at.x < edges[i + 1] && std::abs(at.y) < 70;
    }
    return counts;
  }
};

TEST_F(MarbleVaultTest, ThreeBallsInTheFirstBucketOpenAllRowsUntilTheFreeSpinsEnd) {
  Visit();
  EXPECT_FALSE(IsOpen());
  // The last number of each triple is the bucket, so all three balls belong in bucket 0.
  Task<> show = Play(R"({"type":"scatter","positions":[[0,0],[1,1],[2,2],[3,0],[4,1]],
                         "ball_drop_sequence":[[0,0,0],[1,0,0],[2,0,0]]})");
  ASSERT_TRUE(Comes("Bonus"));
  EXPECT_EQ(Find("Jackpot/Mega/Amount"), nullptr);
  Await(show);
  EXPECT_THAT(BallsInBuckets(), ElementsAre(3, 0, 0));
  // Goes on in the screen that the scatter has left open, which closes only after this event.
  show = Play(R"({"type":"cash_in_roll","free_times":8})");
  Pass(0.9);
  EXPECT_EQ(TextOf("Content/Cash/Title") + TextOf("Content/Cash/Text"), "Cash Roll8");
  Await(show);
  EXPECT_TRUE(Goes("Bonus", 0.5));
  EXPECT_TRUE(Until([&] { return IsOpen(); }, 2.5));
  Await(Play(R"({"type":"freespin_end","total_win":12345})"));
  EXPECT_FALSE(IsOpen());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(MarbleVaultTest, TheMoneyBonusShowsItsScreenItselfAndCountsTheWin) {
  Visit();
  Task<> show = Play(R"({"type":"bonus_money","ball_drop_sequence":[[0,8,2],[1,4,1],[2,2,1]],"pays":26})");
  ASSERT_TRUE(Comes("Jackpot/Mega/Amount"));
  Pass(0.1);
  EXPECT_EQ(TextOf("Mega/Amount") + " " + TextOf("Major/Amount") + " " + TextOf("Mini/Amount"),
            "3,000,000 500,000 80,000");
  ASSERT_TRUE(Until([&] { return TextOf("Plaque/Text") == "260,000"; }));
  EXPECT_THAT(BallsInBuckets(), ElementsAre(0, 2, 1));
  Await(show);
  EXPECT_TRUE(Goes("Bonus", 0.5));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// From its rest it swings over the first bucket, back to the middle, and on to the last.
TEST_F(MarbleVaultTest, TheChuteTakesAsLongAsItsWay) {
  Visit();
  // The times fit 0.3 s for each 22 degrees. The middle is reached on the way back after 0.6 s and
  // the last bucket after 0.9 s. The first is served only on the return from the last, 44 degrees
  // later, at 1.5 s.
  for (auto [bucket, seconds] : {std::pair(1, 0.6), {2, 0.9}, {0, 1.5}}) {
    Task<> show = Play(fmt::format(R"({{"type":"scatter","ball_drop_sequence":[[0,0,{}]]}})", bucket));
    ASSERT_TRUE(Comes("Stage/Blocker"));
    Object& chute = *Find("Stage/Blocker");
    // Brings angles to between -180 and 180, so that 338 reads as -22 and can be compared with the
    // target.
    auto angle = [&] { return std::remainder(chute.LocalAngles().z, 360); };
    // The chute must first be seen far out at the side; otherwise an earlier standstill at x 0
    // could be taken for its arrival and start the clock too soon.
    ASSERT_TRUE(Until([&] { return chute.LocalPosition().x > 499; }));
    ASSERT_TRUE(Until([&] { return chute.LocalPosition().x == 0 && std::abs(angle()) < 0.01; }));
    const double began = Time::Now();
    double last = angle(), moved = began;
    // The condition also keeps the record: it runs again and again until the ball has landed, and
    // leaves in moved the last time the angle changed.
    ASSERT_TRUE(Until([&] {
      if (std::abs(angle() - last) > 0.01) moved = Time::Now();
      last = angle();
      return BallsInBuckets()[bucket] > 0;
    }));
    EXPECT_NEAR(moved - began, seconds, 0.05) << bucket;
    EXPECT_NEAR(last, 22 * (bucket - 1), 0.01);
    Await(show);
  }
}

// Straight from its slot, one after the other, with whatever way it sets off.
TEST_F(MarbleVaultTest, EachBallFallsIntoTheBucketThatTheServerHasNamed) {
  Visit();
  Task<> show = Play(R"({"type":"scatter"})");
  ASSERT_TRUE(Comes("Bonus"));
  Pass(3);
  Object &chute = *Find("Stage/Blocker"), &buckets = *Find("Stage/Buckets");
  const std::vector<DurizOdirOdozevaBall*> balls = Balls();
  ASSERT_THAT(balls, SizeIs(16));
  // The fall is stepped at three frame rates, since the bucket must not depend on the length of a
  // frame.
  for (double frames : {30, 60, 144}) {
    for (int bucket = 0; bucket < 3; ++bucket) {
      chute.SetLocalPosition({0, chute.LocalPosition().y, 0});
      // Stands in for the swing of the show: -22, 0 or 22 degrees for buckets 0, 1 and 2.
      chute.SetLocalAngles({0, 0, 22.f * static_cast<float>(bucket - 1)});
      for (DurizOdirOdozevaBall* ball : balls) {
        Object& wheel = *ball->GetObject().Parent();
        const Vector3 held = ball->GetObject().LocalPosition();
        // Turns the wheel until this ball hangs straight down, at 270 degrees. One held at the
        // right, at 0 degrees, needs a turn of 270; one at the top, at 90, needs 180.
        wheel.SetLocalAngles(
            {0, 0, static_cast<float>(270 - std::atan2(held.y, held.x) * 180 / std::numbers::pi)});
        Task<> fall = ball->Drop(buckets.Children()[bucket]);
        const double began = Time::Now();
        while (fall.IsRunning()) Loop::Get().Frame(1 / frames);
        EXPECT_LT(Time::Now() - began, 3);
        std::vector<int> expected(3);
        expected[bucket] = 1;
        EXPECT_EQ(BallsInBuckets(), expected) << ball->GetObject().Name() << ' ' << frames;
        // Puts the ball back, or it would still lie in a bucket and spoil the next count. The
        // parent comes before the position, because held was measured within the wheel.
        ball->ResetPhysics();
        ball->GetObject().SetParent(&wheel);
        ball->GetObject().SetLocalPosition(held);
      }
    }
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(MarbleVaultTest, WhatIsNotThereIsLeftOutAndNoBallIsWaitedForForever) {
  Visit();
  // Without its bottom a bucket can't catch: the ball of [1,1,0] ends up in none of the counts
  // below, and the show must still end.
  Find("Screen")->FindChild("Bonus/Stage/Buckets/2/Bottom")->SetActive(false);
  // The first four entries are left out and reported: a 3, a 16 and a bucket 3 that are out of
  // range, and one with only two numbers.
  Task<> show = Play(
      R"({"type":"scatter","ball_drop_sequence":[[3,0,0],[0,16,0],[0,0,3],[0,1],[1,1,0],[0,0,2],[0,2,2]]})");
  EXPECT_TRUE(Until([&] { return !show.IsRunning(); }, 20));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("[3,0,0]"), HasSubstr("[0,16,0]"), HasSubstr("[0,0,3]"),
                                        HasSubstr("[0,1]"), HasSubstr("no floor")));
  EXPECT_THAT(BallsInBuckets(), ElementsAre(0, 0, 2));  // the second by a wheel that stood still
}

TEST_F(MarbleVaultTest, ABetEndsWhereNothingComesOfTheBallsAndAFastLineHasNoRow) {
  // Nothing follows the scatter, so the bonus screen has to close without an event that tells it
  // to.
  Visit(BetOf(R"({"type":"spin","result":[]},{"type":"fast_line_multiplier","row":7,"multiplier":3,"pays":3},
                 {"type":"scatter","ball_drop_sequence":[[0,0,0]]})"));
  Bet();
  ASSERT_TRUE(Comes("Bonus"));
  EXPECT_TRUE(BetEnds());
  EXPECT_TRUE(Goes("Bonus", 0.5));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no row 7")));
}

TEST_F(MarbleVaultTest, FourKeysGoOutWhenTheReelsStandAndFiveStayLit) {
  Visit();
  const std::vector<std::string> plain(8, "A7");
  std::vector<std::string> key = plain, above = plain;
  key[1] = "S2";
  // Four keys and an S3 in row 4 are no five, so all lights must be out once the reels stand.
  above[4] = "S3";  // where it doesn't count
  Spin({key, key, key, key, above});
  EXPECT_EQ(Lit(), "");
  Spin({key, key, key, key, key});
  EXPECT_EQ(Lit(), "S2S2S2S2S2");
  Machine().StartSpin();
  EXPECT_EQ(Lit(), "");
}

TEST_F(MarbleVaultTest, AllMysteriesBecomeTheSameSymbol) {
  Visit();
  const std::vector<std::string> plain(8, "A7");
  std::vector<std::string> hidden = plain;
  hidden[0] = hidden[3] = "M";
  Spin({plain, hidden, plain, hidden, plain});
  // The event is awaited inside the condition, which then holds at once, so the time measured is
  // that of the whole reveal.
  const double seconds = SecondsOf([&] {
    Await(Play(R"({"type":"mystery_stacks_reveals","reveal_to":"A1"})"));
    return true;
  });
  EXPECT_THAT(seconds, AllOf(Gt(3.9), Lt(5.2)));
  for (int reel : {1, 3})
    EXPECT_EQ(Machine().GetSymbol(reel, 3)->Name() + Machine().GetSymbol(reel, 0)->Name(), "A1A1");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(MarbleVaultTest, CashCountsOnItsSymbolsAndIsPlainAgainInTheNextSpin) {
  Visit();
  const std::vector<std::string> plain(8, "A7");
  std::vector<std::string> cash = plain;
  cash[6] = "C";
  Spin({plain, cash, cash, plain, plain});
  // Values are pays times the bet: 0.5 gives 5K and 2 gives 20K. The entry without a position and
  // the one in row 9 of eight have no symbol to count on, and must not disturb the others.
  Task<> show = Play(
      R"({"type":"cash_in_symbols","infos":[{"pays":1},{"position":[1,6],"pays":0.5},{"position":[2,6],"pays":2},{"position":[4,9],"pays":1}]})");
  Pass(3.2);
  auto value = [&](int reel) {
    return Machine().GetSymbol(reel, 6)->GetObject().GetInChildren<Text>()->GetText();
  };
  EXPECT_EQ(value(1) + " " + value(2), "5K 20K");
  Await(show);
  Spin({plain, cash, cash, plain, plain});
  EXPECT_EQ(value(1) + " " + value(2), "$$$ $$$");
}

TEST_F(MarbleVaultTest, AFastLineWaitsForTheTapAndAKilledGameComesBackWithAllRows) {
  // One free spin with the given number left after it. Its pays of 3 already holds the multiplier,
  // so the win reads 10,000 until ×3 makes it 30,000.
  auto bet = [](int left, const char* more) {
    return fmt::format(
        R"({{"win":30000,"bet_standard":10000,"events":[
              {{"type":"spin","result":[["A7"],["A7"],["F"],["A7"],["A7"]]}},
              {{"type":"fast_line_multiplier","row":0,"multiplier":3,"pays":3}}{}],
            "game":{{"freespins":{},"game_mode":"fast_line_roll"}}}})",
        more, left);
  };
  Visit(R"({"run":[)" + bet(2, "") + "," + bet(1, "") + "," + bet(0, R"(,{"type":"bet_finish"})") + "]}");
  Bet();
  ASSERT_TRUE(Comes("OptionsUp/Content"));
  Pass(2);
  EXPECT_EQ(TextOf("Win/Text"), "10,000");
  Tap("Content/Option1");
  Pass(1.7);
  EXPECT_EQ(TextOf("Rows/Multiplier") + " " + TextOf("Win/Text"), "×3 30,000");
  ASSERT_TRUE(Goes("OptionsUp") && Comes("OptionsUp"));
  SignIn();
  Enter("marble_vault");
  EXPECT_TRUE(Until([&] { return IsOpen(); }, 4));
  ASSERT_TRUE(Comes("OptionsUp/Content"));
  // A minute without a tap must not choose for the player.
  Pass(60);
  EXPECT_TRUE(Find("OptionsUp/Content")) << "nobody has picked";
  Tap("Content/Option3");
  ASSERT_TRUE(BetEnds());
  // Three rounds of 30,000; the one cut off by the restart counts once.
  EXPECT_EQ(ServerKeeps("totals")["coin"]["wins"].Integer(), 90'000);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::marble_vault
