/*
 * Plays the two extras of a spin: a light that runs round a board, and a game of dice for the win.
 * Results, dice and faults of the server are set beforehand; the test then taps through the offer
 * and the table as a player would. Most of the dice tests end by comparing the coins shown with
 * those the server keeps, also after answers that were late, lost or unreadable. Amounts in the
 * deals appear doubled on the screen.
 */
#include "account/current_user.h"
#include "app/app.h"
#include "engine/platform/speaker.h"
#include "slots/titles/common/motion/running_light.h"
#include "tests/slots/titles/common/title.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::fenlight_heroes {

namespace {

using namespace testing;

class MarshHeroesTest : public legacy::SampleTitleTest {
 protected:
  // A bet that is over with this event.
  static std::string Ending(std::string_view event, int win) {
    // The event comes after the score, so the reels have landed and been counted before it begins.
    return BetOf(
        fmt::format(
            R"({{"type":"spin","result":[["A1","B1","B2"],["A2","B3","B4"],["A3","B1","B2"],["A4","B3","B4"],["A5","B1","B2"]]}},{{"type":"score"}},{})",
            event),
        win);
  }
  static std::string Round(const char* place, const char* more) {
    return fmt::format(R"({{"slots":{{"result":[["A1"],["A2"],["A3"],["A4"]]}},"marquee_item":"{}",{}}})",
                       place, more);
  }
  // How many places the light passes until this many coins are won, and for how many seconds.
  std::pair<int, double> Run(const char* coins) {
    // The place is read before waiting, so the one where the light already stands does not count
    // as a step.
    const auto& light = *Find("Board/Ring")->Get<legacy::RunningLight>();
    int place = light.Place(), steps = 0;
    double first = 0, last = 0;
    EXPECT_TRUE(Until([&] {
      // The exchange stores the new place and gives the one before, so a step is counted when two
      // frames differ. Time runs from the first step to the last.
      if (std::exchange(place, light.Place()) != light.Place()) {
        last = Time::Now();
        if (steps++ == 0) first = last;
      }
      return TextOf("Board/Win") == coins;
    }));
    return {steps, last - first + 0.5};  // it rests for as long on its last place
  }

  // A win of 40,000 that can be gambled, up to the table or only to the offer.
  void WinAndGamble(std::string_view faces, bool isAccepted = true) {
    // The 20,000 dealt are 40,000 at the player's bet, which is the stake that the offer must
    // show.
    Visit("fenlight_heroes", Ending(R"({"type":"dice_game","total_win":20000})", 20'000));
    Do(fmt::format(R"({{"do":"server","on":"dice","faces":[{}]}})", faces));
    // Sent here, so a test that wants the win taken otherwise must change `confirm` before it
    // calls this.
    Do(fmt::format(R"({{"do":"server","on":"confirm",{}}})", confirm));
    // Worked out before the bet is paid: its price of 20,000 is taken off, and nothing of the win
    // is in it yet.
    _left = Coins() - 20'000;
    Bet();
    ASSERT_TRUE(Comes("Offer/Board"));
    EXPECT_EQ(TextOf("Offer/Board/Stake"), "40,000");
    if (!isAccepted) return;
    Pass(0.1);
    Tap("Offer/Board/Start");
  }
  void BetOn(const char* what) {
    // The hints show that the table takes a bet; a tap before that would come while the dice are
    // still shaken.
    ASSERT_TRUE(Comes("Board/Hints"));
    Pass(0.1);
    Tap(what);
  }
  int64_t OnServer() { return ServerKeeps()["balance"]["coin"].Integer(); }

  std::string confirm = R"("delay":0)";  // how the server takes the win
  int64_t _left = 0;                     // of his coins, after the bet
};

TEST_F(MarshHeroesTest, TheLightGathersSpeedRacesAndStopsWhereTheServerSays) {
  // The wins of the rounds are running totals, not added up: 50,000, 60,000, 60,000 and 70,000,
  // which is also the win of the whole bet.
  const std::string rounds = Round("W", R"("marquee_win_slots_pos":[[[0,0],[1,0]]],"win":50000)") + "," +
                             Round("W", R"("marquee_win_slots_pos":[],"win":60000)") + "," +
                             Round("Exit", R"("win":60000)") + "," +
                             Round("Nowhere", R"("marquee_win_slots_pos":[],"win":70000)");
  Visit("fenlight_heroes",
        Ending(fmt::format(R"({{"type":"bonus_game","times":2,"rounds":[{}]}})", rounds), 70'000));
  Bet();
  ASSERT_TRUE(Comes("Board/Ring"));
  EXPECT_THAT(Run("100,000"), Pair(125, DoubleNear(7, 0.1)));
  // The positions [0,0] and [1,0] are the first symbols of the first two reels, so A1 and A2 are
  // lit and A3 is not.
  EXPECT_TRUE(Find("Cheers/W") && Find("Heads/A1/Lit") && Find("Heads/A2/Lit"));
  EXPECT_FALSE(Find("Heads/A3/Lit"));
  EXPECT_THAT(Run("120,000"), Pair(120, _));
  // The second round has the same place but no winning positions, so nobody cheers.
  EXPECT_FALSE(Find("Cheers/W"));
  EXPECT_EQ(TextOf("Chances/Number"), "2");
  // The round that lands on "Exit" wins nothing and takes one of the two chances.
  ASSERT_TRUE(Until([&] { return TextOf("Chances/Number") == "1"; }));
  // An unknown place still gets its run of 120 steps and its win; it only leaves an error.
  EXPECT_THAT(Run("140,000").first, 120);
  ASSERT_TRUE(BetEnds());
  EXPECT_FALSE(Find("Board/Ring"));
  EXPECT_EQ(Game().Win(), 140'000);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("there is no place \"Nowhere\"")));
}

TEST_F(MarshHeroesTest, ABonusWithAllChancesIsAnnounced) {
  Visit("fenlight_heroes");
  for (int times : {2, 27}) {
    // The event is kept as a task, so the test can watch while it plays, and is awaited before the
    // next one starts.
    const Task<> event = Play(fmt::format(R"({{"type":"bonus_game","times":{},"rounds":[]}})", times));
    // With 27 chances an announcement of ten seconds comes before the rally, with 2 there is none.
    EXPECT_NEAR(SecondsOf([&] { return Comes("Rally"); }), times == 27 ? 10 : 0, 0.1);
    Await(event);
  }
}

TEST_F(MarshHeroesTest, TheRallyHasItsOwnMusicAndThenThatOfThePlayComesBack) {
  // Sounds that loop and have not been stopped count as music, in the order in which they were
  // played.
  auto music = [this] {
    std::vector<std::string> playing;
    for (const auto& each : dynamic_cast<SilentSpeaker&>(App().GetSpeaker()).played) {
      if (each.loops && !each.isStopped) playing.push_back(each.sound);
    }
    return playing;
  };
  // Once in paid play and once within free spins, as the music to come back to may differ.
  for (bool isFree : {false, true}) {
    Visit("fenlight_heroes");
    if (isFree)
      Await(Play(R"({"type":"result","data":{"game":{"freespins":3}}},{"type":"freespin_begin","times":3})"));
    Game().UpdateFreeFromSpinResult();
    // Noted after the state of play is settled and before the rally, for this is the list that has
    // to return.
    const std::vector<std::string> before = music();
    const Task<> rally = Play(R"({"type":"bonus_game","times":1,"rounds":[]})");
    ASSERT_TRUE(Comes("Board/Ring"));
    Pass(0.8);
    EXPECT_THAT(music(), ElementsAre("bonus_bg"));
    Await(rally);
    EXPECT_EQ(music(), before);
  }
}

TEST_F(MarshHeroesTest, WhatHeGamblesIsHisWhenTheBetIsOver) {
  WinAndGamble("[6,5]");
  // The offer has just been taken. The button is there but must not react until the hints come,
  // 3.5 s later.
  EXPECT_FALSE(Find("Board/Big")->Get<Button>()->IsInteractable());  // the dice are to be shaken first
  EXPECT_NEAR(SecondsOf([&] { return Comes("Board/Hints"); }), 3.5, 0.15);
  BetOn("Board/Big");
  // Six and five are big, so the stake doubles from 40,000 to 80,000. It stays on the table: the
  // balance is unchanged until the player closes it.
  ASSERT_TRUE(Until([&] { return TextOf("Table/Board/Stake") == "80,000"; }));
  EXPECT_EQ(Coins(), _left);
  std::vector<int64_t> coins;
  Subscription watching = Get<account::CurrentUserBalance>().Coin().Values().Subscribe(
      [&](int64_t now) { coins.push_back(now - _left); });
  Tap("Table/Board/Close");
  ASSERT_TRUE(BetEnds());
  Pass(3);
  EXPECT_EQ(Game().Win(), 80'000);
  // Counted from the balance after the bet: the win of the spin arrives first, then what the dice
  // added.
  EXPECT_THAT(coins, ElementsAre(0, 40'000, 80'000));
  EXPECT_EQ(Coins(), OnServer());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(MarshHeroesTest, ABetWaitsUntilTheServerKnowsOfTheWin) {
  confirm = R"("delay":15)";
  WinAndGamble("[6,5]");
  BetOn("Board/Big");
  // Part of the 15 s may have passed during the offer and the shaking, so the limit is only 5. It
  // is still more than a throw needs when the server confirms at once.
  EXPECT_GT(SecondsOf([&] { return Until([&] { return TextOf("Table/Board/Stake") == "80,000"; }); }), 5);
}

TEST_F(MarshHeroesTest, WhoBetsWhileTheWinCannotBeConfirmedIsAskedWhatToDo) {
  // Four failures, each after 5 s, use up the attempts made without asking; the one after "Retry"
  // then gets through.
  confirm = R"("delay":5,"answer":500,"times":4)";
  WinAndGamble("[6,5]");
  BetOn("Board/Big");
  ASSERT_TRUE(Comes("DialogWindow"));
  Pass(0.5);
  TapText("Retry");
  EXPECT_TRUE(Until([&] { return TextOf("Table/Board/Stake") == "80,000"; }));
}

TEST_F(MarshHeroesTest, ALostThrowTakesTheWinAndNoCoinMore) {
  // The first throw wins on big. Three and four do not count as small, so the second loses
  // everything.
  WinAndGamble("[6,5],[3,4]");
  // Follows the lowest balance from here on. If it ends where it began, the loss never took coins
  // from outside the stake, not even for a moment.
  int64_t least = _left;
  Subscription watching = Get<account::CurrentUserBalance>().Coin().Values().Subscribe(
      [&](int64_t now) { least = std::min(least, now); });
  BetOn("Board/Big");
  ASSERT_TRUE(Until([&] { return TextOf("Table/Board/Stake") == "80,000"; }));
  BetOn("Board/Small");
  ASSERT_TRUE(Until([&] { return TextOf("Table/Board/Stake") == "0"; }));
  // After a loss the table closes without a tap.
  ASSERT_TRUE(Goes("Table/Board", 1.1));
  ASSERT_TRUE(BetEnds());
  Pass(3);
  EXPECT_EQ(Game().Win(), 0);
  EXPECT_EQ(least, _left);
  EXPECT_EQ(Coins(), _left);
  EXPECT_EQ(Coins(), OnServer());
}

TEST_F(MarshHeroesTest, AnOfferThatNobodyTakesGoesByItself) {
  // No dice are set, as no throw may reach the server; the offer has to leave by itself after ten
  // seconds.
  WinAndGamble("", false);
  EXPECT_NEAR(SecondsOf([&] { return Goes("Offer/Board"); }), 10, 0.1);
  ASSERT_TRUE(BetEnds());
  EXPECT_THAT(Calls("marsh_heroes_dice_machine/spin"), IsEmpty());
}

TEST_F(MarshHeroesTest, AThrowWithoutResultIsMadeOnceAndLeavesTheTableOpen) {
  // The answer is cut off after the server has handled the throw, refused, without content, or a
  // failure. The player sees the same dialog for all four.
  for (const char* fault : {R"("cut":"after")", R"("answer":422)", R"("answer":200)", R"("answer":500)"}) {
    SCOPED_TRACE(fault);
    WinAndGamble("[6,5]");
    // Counted anew for each fault, since the calls of earlier ones may still be in the list.
    const size_t before = Calls("marsh_heroes_dice_machine/spin").size();
    Do(fmt::format(R"({{"do":"server","on":"marsh_heroes_dice_machine/spin",{}}})", fault));
    BetOn("Board/Big");
    ASSERT_TRUE(Comes("DialogWindow"));
    EXPECT_TRUE(Shows("The dice gave no answer. Bet again, or leave the table."));
    Pass(0.5);
    TapText("OK");
    ASSERT_TRUE(Comes("Board/Hints"));
    // One call and no more: the throw may have counted on the server, so sending it again by
    // itself could throw twice.
    EXPECT_EQ(Calls("marsh_heroes_dice_machine/spin").size(), before + 1);
    Tap("Table/Board/Close");
    ASSERT_TRUE(BetEnds());
    Pass(3);
    // Compared with the server and not with a fixed sum, because the faults differ in whether the
    // throw counted.
    EXPECT_EQ(Coins(), OnServer()) << "at the end of the bet";
    Tap("Leave");
    ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
    Pass(3);
    EXPECT_EQ(Coins(), OnServer());
  }
}

// Throws that win and lose. The answers to "x", which wins, and to "o", which loses, are lost. What comes
// after the last throw brings that again.
TEST_F(MarshHeroesTest, HisCoinsHaveAlsoWhatALostAnswerHasWonOrLost) {
  // Each win doubles the 40,000 and a loss leaves nothing, whatever follows. "wwwwxw" wins five
  // times, 40,000 × 32 = 1,280,000; its sixth throw only brings the fifth again and adds nothing.
  const std::pair<std::string, int> tables[] = {
      {"x", 80'000}, {"xw", 160'000}, {"wx", 160'000}, {"xx", 160'000},       {"xl", 0},
      {"wxl", 0},    {"o", 0},        {"ow", 0},       {"wwwwxw", 1'280'000}, {"wol", 0}};
  for (const auto& [throws, won] : tables) {
    SCOPED_TRACE(throws);
    ForgetAll();
    WinAndGamble("[6,5],[6,5],[6,5],[6,5],[6,5]");
    for (char each : throws) {
      const bool isCut = each == 'x' || each == 'o';
      // Set right before the throw it is meant for, so the others get their answers.
      if (isCut) Do(R"({"do":"server","on":"marsh_heroes_dice_machine/spin","cut":"after"})");
      // All the dice are six and five, so the choice alone decides: big wins and small loses.
      BetOn(each == 'l' || each == 'o' ? "Board/Small" : "Board/Big");
      if (!isCut) {
        Pass(5);
        continue;
      }
      ASSERT_TRUE(Comes("DialogWindow"));
      Pass(0.5);
      TapText("OK");
    }
    // A table that is lost goes by itself; one that still holds a stake has to be closed.
    if (!Goes("Table/Board", 5)) Tap("Table/Board/Close");
    ASSERT_TRUE(BetEnds());
    Pass(3);
    EXPECT_EQ(Coins(), _left + won);
    EXPECT_EQ(Coins(), OnServer());
  }
}

// Also when the answer came, and nobody can read it.
TEST_F(SpoiledAnswersTest, OfAWonThrow) {
  // This fixture is not the one above, so the steps to the table are written out here, with the
  // dice as a list of throws.
  Try({.path = "marsh_heroes_dice_machine/spin", .act = [this] {
         Do(R"({"do":"server","on":"results","game":"fenlight_heroes","first":["dice"]})");
         Do(R"({"do":"server","on":"dice","faces":[[6,5]]})");
         Enter("fenlight_heroes");
         ASSERT_TRUE(Get<slots::GameManager>().StartBet());
         ASSERT_TRUE(Comes("Offer/Board"));
         Pass(0.1);
         Tap("Offer/Board/Start");
         ASSERT_TRUE(Comes("Board/Hints"));
         Pass(0.1);
         Tap("Board/Big");
         // If no dialog comes, the answer could be read after all and there is nothing to recover,
         // so this try ends here.
         if (!Comes("DialogWindow", 5)) return;
         Pass(0.5);
         TapText("OK");
         ASSERT_TRUE(Comes("Board/Hints"));
         Tap("Table/Board/Close");
         ASSERT_TRUE(Until([this] { return !Get<slots::GameDataSource>().IsBetting().Current(); }));
         Pass(3);
         EXPECT_EQ(Coins(), ServerKeeps()["balance"]["coin"].Integer());
       }});
}

// Nobody taps "Close" here: the player signs in again or leaves the game with 80,000 on the table.
// Both must bring the whole stake, to the screen as well as to the server.
TEST_F(MarshHeroesTest, WhoLeavesTheTableOrIsEndedThereKeepsWhatHeHasWon) {
  for (bool isKilled : {false, true}) {
    SCOPED_TRACE(isKilled);
    WinAndGamble("[6,5]");
    BetOn("Board/Big");
    ASSERT_TRUE(Until([&] { return TextOf("Table/Board/Stake") == "80,000"; }));
    if (isKilled) {
      SignIn();
    } else {
      Tap("Leave");
      ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
    }
    Pass(5);
    EXPECT_EQ(Coins(), _left + 80'000);
    EXPECT_EQ(Coins(), OnServer());
  }
}

}  // namespace

}  // namespace tidewheel::fenlight_heroes
