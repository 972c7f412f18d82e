/*
 * Plays whole acts of this title from scripted results and measures them against the clock: bonus
 * picks, an ice wall, falling wilds and the choice of an egg. A test scripts the bet, starts it,
 * then samples the scene at each look until a state is reached, collecting texts or times that are
 * compared as a list afterwards. Most scripts carry a total that the pieces on the screen have to
 * add up to. Names in the scene count reels from 1, the scripts from 0.
 */
#include <set>

#include "core/text/number_text.h"
#include "slots/titles/dragon_playhouse/title_controller.h"
#include "tests/slots/titles/dragon_playhouse/playhouse.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::dragon_playhouse {
namespace {

constexpr std::string_view sigilGlyphs = "0123456789KMBTPE????.", coinGlyphs = "0123456789.KMBTPE";

// Adds it, unless it is empty or the last one.
void NoteChange(std::vector<std::string>& seen, const std::string& now) {
  // The callers sample at every look, so this turns a stream of equal texts into a list of
  // changes. A text that comes back after another is noted again.
  if (!now.empty() && (seen.empty() || seen.back() != now)) seen.push_back(now);
}

TEST_F(PlayhouseTest, TheBonusPlaysItselfToTheMegaShow) {
  const std::string columns = Times(3, R"(["A2_0","A2_1","C1","C2"])");
  Visit(Act(
      "bonus",
      R"({"jackpot":{"grand":{"from":100,"to":200,"delta_time":10},"lion":{"from":7,"to":9}},"layout":)" +
          columns + "}",
      R"("progressive":{"pick":[{"type":"credit","win":12.345},{"type":"jackpot","win":"30"},{"type":"credit","win":2}],
                              "rest":)" +
          Times(5, R"({"type":"credit","win":3000000})") + R"(},"result":)" + columns,
      44'345));
  // The bonus brings its own set. The address is kept to see that the first one, and not a copy,
  // is back at the end.
  const Object* main = &Set().GetObject();
  Bet();
  ASSERT_TRUE(Comes("States/Bonus"));
  double began = Time::Now();
  std::set<int64_t> meter;
  ASSERT_TRUE(Until([&] {
    // The set is sorted, so its first and last entries are the lowest and the highest amount seen.
    // The meter runs from 100 to 200 in thousands, hence from 100,000 to just under 200,000.
    meter.insert(core::ToLong(TextIn("Grand/Amount")));
    return Set().IsSpinning();
  }));
  EXPECT_NEAR(Time::Now() - began, 12, 0.1);
  EXPECT_THAT(*meter.begin(), testing::AllOf(testing::Ge(100'000), testing::Lt(101'000)));
  EXPECT_THAT(*meter.rbegin(), testing::AllOf(testing::Gt(199'000), testing::Lt(200'000)));
  EXPECT_EQ(TextIn("Lion/Amount"), "7,000");
  EXPECT_FALSE(Find("Meters/Wolf"));

  ASSERT_TRUE(Comes("DragonBoard"));
  EXPECT_TRUE(ReelAt(0).halfGridMore);
  const TitleController& title = *Find("DragonBoard/Title")->Get<TitleController>();
  ASSERT_TRUE(Until([&] { return title.Title() != "Jackpot!"; }));
  Tap("Sigil5");
  // A tap during the flip mustn't count. Sigil6 ends up among those that weren't picked, with 3B
  // and in grey.
  Tap("Sigil6");  // while the first flips
  std::vector<std::string> titles;
  ASSERT_TRUE(Until([&] {
    NoteChange(titles, title.Title());
    return Find("SuperWin");
  }));
  began = Time::Now();
  EXPECT_THAT(titles, ElementsAre("Pick 1~3", "CreditWin", "Pick 2~3", "Jackpot!", "Pick 3~3", "CreditWin"));
  for (auto [sigil, shown] :
       {std::pair("Sigil5", "12.3K"), {"Sigil1", "30K"}, {"Sigil2", "2K"}, {"Sigil6", "3B"}}) {
    EXPECT_EQ(Spelled(sigil + std::string("/Win"), sigilGlyphs), shown);
  }
  EXPECT_TRUE(Find("Sigil6/Credit")->Get<Image>()->IsGrey());
  EXPECT_FALSE(Find("Sigil1/Jackpot")->Get<Image>()->IsGrey());
  EXPECT_TRUE(Find("SuperWin/Mega"));
  ASSERT_TRUE(Goes("SuperWin"));
  EXPECT_NEAR(Time::Now() - began, 0.5 + 25.5, 0.06);
  ASSERT_TRUE(Comes("FreeSpinEnd"));
  Pass(2.5);
  // The three picks make the total: 12,345 + 30,000 + 2,000 = 44,345. The five others are only
  // shown.
  EXPECT_EQ(TextIn("FreeSpinEnd/Amount/Number"), "44,345");
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(&Set().GetObject(), main);
  ExpectWon(43'345);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(PlayhouseTest, APickThatRunsOutOfSigilsEndsAndIsPaid) {
  const std::string columns = Times(3, R"(["C1","A3_0","A3_1","C2"])");
  Visit(
      Act("bonus", columns,
          R"("progressive":{"pick":)" + Times(9, R"({"type":"credit","win":5})") + R"(},"result":)" + columns,
          45'000));
  Bet();
  ASSERT_TRUE(Comes("States/Bonus"));
  Pass(2);
  Tap("Stage/Go");
  // The button starts the reels early; left alone they would wait about 12 seconds.
  EXPECT_TRUE(Until([&] { return Set().IsSpinning(); }, 1.1));
  ASSERT_TRUE(Comes("SuperWin", 120));
  Pass(1);
  // A tap closes the show at once instead of after its 25 seconds.
  Tap("SuperWin/Stage");
  EXPECT_TRUE(Goes("SuperWin", 0.1));
  ASSERT_TRUE(BetEnds());
  ExpectWon(44'000);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("more picks than")));
}

TEST_F(PlayhouseTest, TheWallCracksAndTheElevatorWinsOnce) {
  Visit(Act(
      "ice_wall",
      R"({"ice_line":[5,5,5,5,5],"elevator_pos":0,"wild_multiplier":2,"symbols":)" + Columns(10) + "}",
      R"("ice_line":[9,8,7,8,9],"elevator_pos":3,"wild_multiplier":99,"lines":[[[1,3],[2,3]],[[2,4]]],"result":)" +
          Columns(16)));
  Bet();
  ASSERT_TRUE(Comes("Elevator/WinningAni/Look/Multiplier"));
  const Object &slot = *Find("Scale/Slot"), &ice = *Find("Slot/Ice");
  EXPECT_EQ(slot.LocalScale().x, 2);
  // What the ice holds at rest. New pieces are expected behind these, and all of them have to be
  // gone at the end.
  const size_t pieces = ice.Children().size();
  std::string cracks;
  const std::vector<double> stops = StopTimes("ice_wall", [&](double) {
    // The length of the text is also the number of new pieces noted so far, so each is written
    // down once, a crack as "-" and anything else as "|".
    for (size_t i = pieces + cracks.size(); i < ice.Children().size(); ++i)
      cracks += ice.Children()[i]->Name() == "Crack" ? '-' : '|';
  });
  EXPECT_EQ(cracks, "-|-|-|-|-");
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(stops[i], 5.7 + i * 0.2, 0.2) << i;
  EXPECT_FLOAT_EQ(slot.LocalScale().x, 1.6f);
  EXPECT_EQ(ice.Children().size(), pieces);
  EXPECT_EQ(Find("Ice/Ice3")->AnchoredPosition().y, 2 * 80);
  // A row is 80 high, so position 3 is at 240.
  EXPECT_EQ(Find("Elevator")->AnchoredPosition().y, 3 * 80);
  EXPECT_FALSE(Find("Elevator/WinningAni/Look/Multiplier"));
  Pass(0.5);
  // Both lines pass through reel 2, which the scene calls Reel3. There the elevator lights up
  // instead of the reel's own symbol.
  EXPECT_TRUE(Find("Elevator/WinningAni/Light") && Find("Reel2/Strip/C1/WinningAni/Light"));
  EXPECT_FALSE(Find("Reel3/Strip/C1/WinningAni/Light"));
  ASSERT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(PlayhouseTest, FireWildsFallFromTheMiddleOutAndWin) {
  Visit(
      Act("bay_battle", R"({"fire_wilds":[[1],[0,2,4,3]],"symbols":)" + Columns(6) + "}",
          R"("drop_wild":{"drop_row":1,"drop_pos":[0,5,3]},"lines":[[[4,3],[3,3]]],"result":)" + Columns(6)));
  Bet();
  ASSERT_TRUE(Comes("Top/FireWild"));
  // The four wilds are the last children of Top, in the order of the reels 0, 2, 4 and 3 in the
  // script.
  std::vector<Object*> wilds(Find("Stage/Top")->Children().end() - 4, Find("Stage/Top")->Children().end());
  const float top = wilds[0]->LocalPosition().y;
  std::vector<double> leaves(4);
  double dropBegan = 0;
  const std::vector<double> stops = StopTimes("bay_battle", [&](double now) {
    // Follows the clock until the blaze is there and then stands still, which makes it the start
    // of the drop.
    if (!Find("Stage/Blaze")) dropBegan = now;
    for (int i = 0; i < 4; ++i) {
      // Overwritten as long as a wild hangs at the top, so what remains is the last moment before
      // it left.
      if (std::abs(wilds[i]->LocalPosition().y - top) < 0.01) leaves[i] = now - dropBegan;
    }
  });
  // Reel 2 stops by itself before the blaze; the other reels are timed from it below.
  EXPECT_NEAR(stops[2], 0.5, 0.07);
  // Wild 1 hangs over the middle reel and leaves after 2 seconds, the outer two after 4.
  for (auto [wild, seconds] : {std::pair(0, 4), {1, 2}, {2, 4}})
    EXPECT_NEAR(leaves[wild], seconds, 0.08) << wild;
  EXPECT_NEAR(wilds[3]->LocalPosition().y, top, 0.01);  // it was given no row
  for (auto [reel, seconds] : {std::pair(0, 0.4), {1, 0.6}, {3, 0.8}, {4, 1.2}}) {
    EXPECT_NEAR(stops[reel] - dropBegan - 5.5, seconds + 0.05, 0.08) << reel;
  }
  // The third drop position is 3, so this wild has to cover row 3 of reel 4 exactly.
  EXPECT_NEAR(wilds[2]->Position().y, ReelAt(4).GetSymbol(3)->GetObject().Position().y, 0.001);
  Pass(1.2);
  // On reel 4 the wild lights up in place of the symbol that it covers, while reel 3 lights its
  // own.
  EXPECT_TRUE(wilds[2]->FindChild("WinningAni/Light")->IsActive() && Find("Reel4/Strip/C1/WinningAni/Light"));
  EXPECT_FALSE(Find("Reel5/Strip/C1/WinningAni/Light"));
  ASSERT_TRUE(BetEnds());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// A bet that lets the player choose an egg. Only the second has coins.
class EggTest : public PlayhouseTest {
 protected:
  static Json Offer() {
    auto stage = [](const char* pick, int rest) {
      return fmt::format(R"({{"pick":{},"rest":{}}})", pick, Times(rest, "1"));
    };
    // Each of the three stages has eight coins, picked and rest together. The multiplier is 2
    // until the D and 3 from then on: 2 × 2 + 5 × 3 + 1.5 × 3 + 10 × 3 = 53.5, which is the total
    // of 53,500 below.
    const std::string coins =
        fmt::format(R"("multiplier_sequence":[2,3],"result":[{},{},{}])", stage(R"(["2","D","5"])", 5),
                    stage(R"(["1.5"])", 7), stage(R"(["10"])", 7));
    const Json offer =
        Json::Parse(Result("main", R"("result":)" + Grid(), 1, 0, SwitchTo("dragon_nest", "{}")));
    // The key "1" is the second egg, counted from 0.
    offer.Set(
        "free_modes",
        Json::Parse(R"({"1":[)" + Result("dragon_nest", coins, 0, 53'500, SwitchTo("main", Grid())) + "]}"));
    return offer;
  }
};

TEST_F(EggTest, TheEggBurnsThatTheServerHas) {
  Visit(Offer().Write());
  Bet();
  ASSERT_TRUE(Comes("Eggs/Egg2"));
  Pass(2);
  // The server keeps the choice but its answers are lost, so the game believes that no egg was
  // taken.
  Do(R"({"do":"server","on":"perform","cut":"after","times":6})");
  Tap("Eggs/Egg2");
  ASSERT_TRUE(Comes("Egg2/Fire") && Goes("Egg2/Fire"));
  Pass(1);
  // The message may or may not be up at this moment, and the test goes on either way.
  if (Find("Ok")) Tap("Ok");
  Pass(1);
  // He now taps another egg, but the choice stands on the server, so Egg2 has to burn.
  Tap("Eggs/Egg3");
  ASSERT_TRUE(Comes("Egg2/Fire"));
  EXPECT_FALSE(Find("Egg3/Fire"));
  EXPECT_TRUE(BetEnds());
  TakeErrors();
}

TEST_F(EggTest, AnEggWhoseAnswersAreLostGoesOutAgainAndPaysOnce) {
  Visit(Offer().Write());
  Bet();
  ASSERT_TRUE(Comes("Eggs/Egg2"));
  Pass(2);
  Do(R"({"do":"server","on":"perform","cut":"after","times":6})");
  Tap("Eggs/Egg2");
  ASSERT_TRUE(Comes("Egg2/Fire"));
  ASSERT_TRUE(Goes("Egg2/Fire"));
  const double refused = Time::Now();
  const size_t sent = Calls("perform").size();
  Tap("Ok");  // nothing is chosen for him while he reads
  ASSERT_TRUE(Comes("Egg2/Fire"));
  // The ten seconds begin when the fire goes out, and then the game sends the same egg again by
  // itself.
  EXPECT_NEAR(Time::Now() - refused, 10, 0.05);
  ASSERT_TRUE(Comes("Stage/Pick"));
  EXPECT_GT(Calls("perform").size(), sent);
  EXPECT_THAT(Calls("perform"), testing::Each(HasSubstr(R"("free_mode":"1")")));
  TakeErrors();

  std::vector<std::string> counts, faces;
  ASSERT_TRUE(Until(
      [&] {
        NoteChange(counts, Spelled("Counter/Count", "0123456/"));
        for (int i = 1; i <= 8; ++i) {
          const Object* face = Find(fmt::format("Coin{}/Body/Face", i));
          // Grey faces are the coins that weren't picked, shown at the end of a stage.
          if (!face || face->Get<Image>()->IsGrey()) continue;
          const std::string sprite = face->Get<Image>()->GetSprite().name;
          // Keeps what follows the last underscore of the sprite's name and adds the amount, as in
          // "green 4K". The dragon has no amount, so its entry ends with the space.
          slots::AddOnce(faces, sprite.substr(sprite.rfind('_') + 1) + " " +
                                    Spelled(fmt::format("Coin{}/Body/Face/Final", i), coinGlyphs));
        }
        return State() == "main";
      },
      200));
  EXPECT_THAT(counts, ElementsAre("1/2", "2/2", "3/3", "1/1"));
  EXPECT_THAT(faces, ElementsAre("green 4K", "dragon ", "green 15K", "green 4.5K", "green 30K"));
  ASSERT_TRUE(BetEnds());
  ExpectWon(52'500);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(EggTest, WhoHasLetTheGamePickCanPickAgain) {
  Visit(Offer().Write());
  Bet();
  ASSERT_TRUE(Comes("Eggs/Egg2"));
  Pass(2);
  Tap("Eggs/Egg2");
  auto open = [this] {
    std::string coins;
    // Gives one sign for each of the eight coins: with only the third open it is "--x-----", and
    // the first shut one is then Coin1.
    for (int i = 1; i <= 8; ++i) coins += Find(fmt::format("Coin{}/Body/Face", i)) ? "x" : "-";
    return coins;
  };
  ASSERT_TRUE(Until([&] { return open() != "--------"; }));  // by itself
  const std::string first = open();
  const std::string shut = fmt::format("Coin{}", first.find('-') + 1);
  // Ends also when the game opens another coin by itself, so the test can't hang on a button that
  // stays locked.
  ASSERT_TRUE(Until([&] { return Find(shut)->Get<Button>()->IsInteractable() || open() != first; }));
  Pass(0.5);
  Find(shut)->Get<Button>()->Clicked().Raise();
  Pass(0.5);
  EXPECT_TRUE(Find(shut + "/Body/Face"));
  EXPECT_EQ(std::ranges::count(open(), 'x'), 2);
  const double picked = Time::Now();
  // His own pick starts the waiting time again, so the game may not open the third coin for more
  // than 10 seconds.
  ASSERT_TRUE(Until([&] { return std::ranges::count(open(), 'x') > 2; }));
  EXPECT_GT(Time::Now() - picked, 10);  // he is there again
}

TEST_F(SpoiledAnswersTest, OfTheChoiceOfAnEgg) {
  Try({.path = "perform", .holding = "free_mode=", .act = [this] {
         // Scripted before the title is entered, so that the first bet is already the one that
         // offers eggs.
         Server().Script(
             Json::Parse(R"({"on":"results","game":"dragon_playhouse","first":["dragon_nest"]})"));
         Enter("dragon_playhouse");
         // Eggs that were left the last time are still there.
         ASSERT_TRUE(Until([&] { return Find("Eggs") || Find("SpinControls/Spin"); }, 400));
         if (!Find("Eggs")) Tap("SpinControls/Spin");
         ASSERT_TRUE(Comes("Eggs"));
       }});
}

}  // namespace
}  // namespace tidewheel::dragon_playhouse
