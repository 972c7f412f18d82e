/*
 * Checks how the reels of a slot title fall, burst and fill again, and what its prizes show and
 * pay. Events and spin results go straight to the game, without a bet, except in the last test,
 * which compares the win meter with the server's books. Shown and Lit turn the reels into text, so
 * a whole state is compared in one line. Bursting needs reels that a spin has filled, and a prize
 * needs reels that have burst, so the tests keep that order.
 */
#include "slots/framework/game_manager.h"
#include "slots/titles/blossom_teahouse/slots.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::blossom_teahouse {

namespace {

using namespace testing;

// At a bet of 1,000.
class BlossomTeahouseTest : public legacy::SampleTitleTest {
 protected:
  // Hides the fixture's own Visit. The bet is set once the title is there, and what an event pays
  // is a multiple of it: 2.5 makes 2,500.
  void Visit(std::string_view first = "") {
    SampleTitleTest::Visit("blossom_teahouse", first);
    Game().SetOriginBet(1000);
    SetFastMode(0);
  }
  void SetFastMode(slots::FastMode mode) { Get<slots::ISlotsGame>().SetFastMode(mode); }

  // The symbols of each reel, the lowest first: "A1 B1 W|…". What isn't seen is left out.
  std::string Shown() {
    const Rect window = Find("Machine/Reels")->LocalRect();
    std::string text;
    for (int reel = 1; reel <= 5; ++reel) {
      // Keyed by height, so the map itself sorts the symbols from the lowest up, in whatever order
      // the children are found.
      std::map<float, std::string> names;
      for (slots::Symbol* each :
           Find("Reels/Reel" + std::to_string(reel))->GetAllInChildren<slots::Symbol>()) {
        const float at = Find("Machine/Reels")->PointToLocal(each->GetObject().Position()).y;
        if (at > window.y && at < window.y + window.height) names[at] = each->Name();
      }
      // A reel without visible symbols still gets its place between the bars, so three empty ones
      // in the middle read "||||".
      text += reel == 1 ? "" : "|";
      for (const auto& [at, name] : names) text += (at == names.begin()->first ? "" : " ") + name;
    }
    return text;
  }
  // That light up.
  std::string Lit() {
    // The names follow one another without a gap, and unlike in Shown the window isn't looked at.
    std::string names;
    for (slots::Symbol* each : Find("Machine/Reels")->GetAllInChildren<slots::Symbol>()) {
      if (each->GetObject().FindChild("Light")->IsActive()) names += each->Name();
    }
    return names;
  }
  // Runs the event to its end, so callers that want just its effect drop the result.
  double SecondsOfEvent(std::string_view event) {
    Task<> show = Play(event);
    return SecondsOf([&] { return Until([&] { return !show.IsRunning(); }); });
  }
  double SecondsOfSpin() {
    Task<> spin = Get<slots::ISlotsGame>().RenderSpinAsync(Json::Parse(same))->Render();
    return SecondsOf([&] { return Until([&] { return !spin.IsRunning(); }); });
  }

  static constexpr const char* same =
      R"({"result":[["B1","B1","B1"],["B1","B1","B1"],["B1","B1","B1"],["B1","B1","B1"],["B1","B1","B1"]]})";
  static constexpr const char* allSame = "B1 B1 B1|B1 B1 B1|B1 B1 B1|B1 B1 B1|B1 B1 B1";
};

TEST_F(BlossomTeahouseTest, FiveReelsFallOneAfterTheOtherAndFasterInFastModes) {
  Visit();
  EXPECT_NEAR(SecondsOfSpin(), 2, 0.05);
  EXPECT_EQ(Shown(), allSame);
  SetFastMode(2);
  EXPECT_NEAR(SecondsOfSpin(), 0.67, 0.05);

  SetFastMode(0);
  slots::RenderTaskRef task = Get<slots::ISlotsGame>().RenderSpinAsync(Json::Parse(same));
  Task<> spin = task->Render();
  // The task is kept apart from its rendering so that it can be hurried while it runs. Two calls
  // bring the 2 s of a normal spin down to 0.5, less than the 0.67 of fast mode 2.
  task->SpeedUp();
  task->SpeedUp();
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return !spin.IsRunning(); }); }), 0.5, 0.05);
}

TEST_F(BlossomTeahouseTest, OnlyTheReelsThatHaveBurstAreFilledAgain) {
  Visit();
  SecondsOfSpin();
  EXPECT_NEAR(SecondsOfEvent(
                  R"({"type":"winning_lines","lines":[[[0,1],[1,1],[2,1]],[[0,0],[1,1],[2,2]]],"pays":2.5})"),
              2, 0.1);
  // The two lines have six cells but share [1,1], so five symbols are lit.
  EXPECT_EQ(Lit(), "B1B1B1B1B1");
  // Columns count from 0. Number 7 doesn't exist and is reported, while the other three still
  // burst.
  EXPECT_NEAR(SecondsOfEvent(R"({"type":"exploding_reels","cols":[1,2,3,7]})"), 1.3, 0.1);
  EXPECT_EQ(Shown(), "B1 B1 B1||||B1 B1 B1");
  Task<> respin = Play(
      R"({"type":"respin","result":[["A1","A1","A1"],["A2","A2","A2"],["A3","A3","A3"],["W","W","S"],["A1","A1","A1"]]})");
  // In the midst of the fall: reel 1 is full, reel 2 has two symbols and reel 3 one. Reels 0 and 4
  // haven't burst, so the A1 meant for them must not show.
  Pass(0.85);
  EXPECT_EQ(Shown(), "B1 B1 B1|A2 A2 A2|A3 A3|W|B1 B1 B1") << "one after the other";
  Await(respin);
  EXPECT_EQ(Shown(), "B1 B1 B1|A2 A2 A2|A3 A3 A3|W W S|B1 B1 B1");
  // These are [0,1] and [0,0] on the reel that stayed. The other three lit symbols went with reels
  // 1 and 2.
  EXPECT_EQ(Lit(), "B1B1") << "no light is left on what has come";
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no reel 7")));
}

TEST_F(BlossomTeahouseTest, TheDoorsOpenOnThePrizeOverTheReelsThatHaveBurst) {
  Visit();
  SecondsOfSpin();
  SecondsOfEvent(R"({"type":"revealed_rewards","pays":10})");
  EXPECT_THAT(TakeErrors(), Not(IsEmpty())) << "nothing has burst";
  SecondsOfEvent(R"({"type":"exploding_reels","cols":[3,4]})");
  Task<> show = Play(R"({"type":"revealed_rewards","pays":10})");
  const double began = Time::Now();
  Pass(3.5);
  Object& panel = *Find("Reels/Rewards");
  // The panel covers reels 3 and 4, at 160 each. With the middle reel at 0 their centres are 160
  // and 320, and halfway between them is 240.
  EXPECT_EQ(panel.Size().x, 320);
  EXPECT_EQ(panel.LocalPosition().x, 240);
  EXPECT_EQ(TextOf("Content/Amount"), "10,000");
  EXPECT_TRUE(Find("Content/Film"));
  Await(show);
  EXPECT_NEAR(Time::Now() - began, 8.8, 0.1);
  EXPECT_FALSE(Find("Reels/Rewards"));
  SetFastMode(2);
  // The jackpot names the reels to burst in its own event, so no exploding_reels comes before it.
  EXPECT_NEAR(SecondsOfEvent(R"({"type":"max_respin_jackpot","exploding_reels":[0,1,2,3,4],"pays":200})"),
              12.1, 0.2);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(BlossomTeahouseTest, TheMeterCountsWhatEachEventPays) {
  const std::string spin = same;
  // The constant has no type, so its opening brace is cut off and one with the type put in front.
  // The win of 125'000 is stated for a bet of 10,000; at 1,000 the server books 12'500.
  Visit(BetOf(R"({"type":"spin",)" + spin.substr(1) +
                  R"(,{"type":"winning_lines","lines":[[[0,0]]],"pays":2.5},
                     {"type":"exploding_reels","cols":[0,1]},{"type":"revealed_rewards","pays":10},{"type":"score"})",
              125'000));
  Bet();
  // The meter adds up: 2.5 × 1,000 is 2,500, and 10 × 1,000 more makes 12,500.
  ASSERT_TRUE(Until([&] { return TextOf("Win/Amount") == "2,500"; }, 8));
  ASSERT_TRUE(Until([&] { return TextOf("Win/Amount") == "12,500"; }, 12));
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(ServerKeeps("totals")["coin"]["wins"].Integer(), 12'500);
}

}  // namespace

}  // namespace tidewheel::blossom_teahouse
