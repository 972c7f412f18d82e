/*
 * Checks the special events of one game by playing a scripted bet for each: whirling letters, a
 * tall wild that is moved into view, doors that open on a symbol, and a pick of jackpots. Spin
 * writes the reels with a chosen middle one, and the tests then look at the scene's objects and
 * measure how long each show lasts. Amounts come out at twice what the server sends, because the
 * player's bet differs from the standard one. The tests end by taking the logged errors, which
 * must be none unless the case provokes one.
 */
#include "engine/ui/graphics/image.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::first_snow {

namespace {

using namespace testing;

class FirstSnowTest : public legacy::SampleTitleTest {
 protected:
  // With this on the middle reel.
  static std::string Spin(std::string_view middle, std::string_view more) {
    // A comma stands before `more`, so it has to hold at least one member.
    return fmt::format(R"({{"type":"spin","result":[["A1","B1","C2"],["M","A2","B2"],[{}],["B1","B2","B3"],
                           ["C1","A2","A3"]],{}}})",
                       middle, more);
  }
  // Of the middle reel, from below.
  std::string Seen() {
    std::string names;
    for (legacy::Symbol* each : Machine().Reels()[2]->GetVisibleSymbols()) names += each->Name() + " ";
    return names;
  }
};

TEST_F(FirstSnowTest, LettersWhirlAndPayOnTheCommonScreen) {
  struct {
    int win;
    double seconds;
  } cases[] = {{1500, 9.9}, {0, 5.5}};
  for (auto& each : cases) {
    Visit("first_snow",
          BetOf(Spin(R"("A1","B2","A3")", R"("win":0)") +
                    fmt::format(R"(,{{"type":"red_envelope","pos":[[0,2],[4,0]],"win":{}}})", each.win),
                each.win));
    Bet();
    Landings();
    const legacy::Symbol& letter = *Machine().GetSymbol(0, 2);
    ASSERT_TRUE(Until([&] { return letter.GetObject().FindChild("Look")->LocalAngles().y != 0; }));
    // Counted from the moment the letter starts to turn, so the landing of the reels is not part
    // of it. The window with the win makes the show 9.9 s long instead of 5.5 s.
    const double began = Time::Now();
    if (each.win > 0) {
      ASSERT_TRUE(Comes("FreeSpinEnd"));
      Pass(2.5);
      EXPECT_EQ(TextOf("FreeSpinEnd/Amount/Number"), "3,000");
    }
    ASSERT_TRUE(BetEnds());
    EXPECT_NEAR(Time::Now() - began, each.seconds, 0.2) << each.win;
    // The letter must face the front again, or the turn would be left over when the bet ends.
    EXPECT_EQ(letter.GetObject().FindChild("Look")->LocalAngles().y, 0);
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(FirstSnowTest, ATallWildIsMovedIntoViewAndLightsUpWhereItIsSeen) {
  Visit("first_snow",
        BetOf(Spin(R"("W_2","B2","A3")", R"("expanding":-2,"lines":[[[0,0],[1,0],[2,0]]],"win":10)"), 10));
  Bet();
  const legacy::Reel& middle = *Machine().Reels()[2];
  ASSERT_TRUE(Until([&] { return middle.NudgedBy() != 0; }));
  // One symbol covers the whole reel once it is moved, so it is named a single time.
  EXPECT_EQ(Seen(), "W ");
  const float before = middle.GetSymbol(0)->GetObject().Position().y;
  Pass(2);
  // The step from one row to the next. With `expanding` at -2 the symbol has to travel two of
  // these.
  const Vector3 row = middle.CellCenter(1) - middle.CellCenter(0);
  EXPECT_NEAR(middle.GetSymbol(0)->GetObject().Position().y - before, 2 * row.y, 0.05);
  Pass(1);
  EXPECT_TRUE(middle.GetSymbol(0)->GetObject().FindChild("Look/Glow")->IsActive());
  ASSERT_TRUE(BetEnds());
  SignIn();
  Enter("first_snow");
  // The bottom and the top row give the same object, not just two symbols of one name.
  EXPECT_EQ(Machine().GetSymbol(2, 0), Machine().GetSymbol(2, 2)) << "all of it is seen again";
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(FirstSnowTest, DoorsOpenOnTheSymbolAndStayShutForOneThatIsNotKnown) {
  // The same symbol lies in this row beside it, where there is one.
  for (auto [symbol, row] : {std::pair("A2", 1), {"B2", 2}, {"Z9", 0}}) {
    const bool isKnown = row > 0;
    Visit("first_snow", BetOf(Spin(R"("A1","B2","A3")",
                                   fmt::format(R"("mystery_pos":[[1,0]],"mystery_symbol":"{}")", symbol))));
    Bet();
    Landings();
    Pass(1.5);
    const Object& doorway = *Machine().GetSymbol(1, 0)->GetObject().FindChild("Look/Doorway");
    EXPECT_EQ(doorway.FindChild("Left/Door")->LocalPosition().x < -50, isKnown) << symbol;
    EXPECT_EQ(doorway.FindChild("Right/Door")->LocalPosition().x > 50, isKnown) << symbol;
    const Object& beside = *Machine().GetSymbol(1, row)->GetObject().FindChild("Look");
    if (isKnown)
      EXPECT_EQ(doorway.FindChild("Inside")->Get<Image>()->GetColor(),
                beside.FindChild("Picture")->Get<Image>()->GetColor());
    // Z9 costs one logged error and nothing else. Taking the errors empties the list for the next
    // case.
    EXPECT_EQ(TakeErrors().size(), isKnown ? 0 : 1) << symbol;
  }
}

TEST_F(FirstSnowTest, ThePickWaitsAndCountsEachJackpot) {
  Visit("first_snow", BetOf(Spin(R"("A1","B2","A3")", R"("win":0)") + R"(,{"type":"bonus_game",
    "jackpots":[4000000,3000000,2000000,1000000],"steps":["major","mini","major","maxi","major"],"win":3000000},{"type":"score"})",
                            3'000'000));
  Bet();
  ASSERT_TRUE(Comes("Pick"));
  // A minute without a press must not choose for the player.
  Pass(60);
  EXPECT_EQ(TextOf("Pick/grand/Value") + TextOf("Pick/mini/Value"), "8,000,0002,000,000");
  // Six presses on five different coins: the second press of coin 3 must not use up one of the
  // five steps.
  for (int coin : {3, 3, 0, 7, 1, 2}) Find(fmt::format("Coins/{}", coin))->Get<Button>()->Clicked().Raise();
  std::string marks;
  for (const char* jackpot : {"grand", "major", "minor", "mini"}) {
    int count = 0;
    while (count < 3 && Find(fmt::format("Pick/{}/Mark{}", jackpot, count))) ++count;
    marks += std::to_string(count);
  }
  // In the order grand, major, minor, mini. The step "maxi" counts as grand, so the five steps
  // give 1, 3, 0 and 1.
  EXPECT_EQ(marks, "1301");
  EXPECT_NEAR(SecondsOf([&] { return Comes("FreeSpinEnd"); }), 1, 0.1);
  EXPECT_NEAR(SecondsOf([&] { return Goes("Pick"); }), 2, 0.1);
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().Win(), 6'000'000);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace

}  // namespace tidewheel::first_snow
