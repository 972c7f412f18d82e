/*
 * Tests how free games are chosen, announced, resumed and shown. One fixture writes extra labels,
 * a badge, a mystery and a coloured flag into the scene of a title before visiting it, and then
 * plays single events; the other tests visit unchanged titles and play whole bets. Both watch the
 * same objects on the screen and measure the game's own time, so the figures in seconds are part
 * of what is promised. Where an answer is lost or the app starts anew, the server's state decides
 * what has to be shown.
 */
#include <fstream>

#include "engine/task/waits.h"
#include "engine/ui/graphics/image.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/tap_or_time_out.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

using namespace testing;

// A title with a choice of free games, and beside it all that others show about them.
class FreeGamesTest : public SampleTitleTest {
 protected:
  // The scene is changed as text and written before Visit, which then loads it. A marker that is
  // no longer in the file makes insert throw, so a changed scene shows itself here and not in a
  // later check.
  FreeGamesTest() {
    std::ifstream file("content/games/treasure_choice/main.scene.json");
    std::string scene(std::istreambuf_iterator<char>(file), {});
    auto put = [&](std::string_view before, std::string_view more) {
      scene.insert(scene.find(before), more);
    };
    put(R"("before": 4)", R"("badge": "Badge", )");
    put(R"("button": "Game/Screen/Choice/Treasures/5)", R"("mystery": "Mystery", )");
    // Each added object ends with a comma, because the coin pick follows them in the same list.
    put(R"({"template": "slots/kit/coin_pick")", R"(
      {"name": "Boost", "legacy.WinBoostLabel": {"label": "Panel/Text", "panel": "Panel"},
       "children": [{"name": "Panel", "children": [{"name": "Text", "Text": {}}]}]},
      {"name": "Badge", "legacy.FreeGamesBadge": {"label": "Panel/Text", "panel": "Panel"},
       "children": [{"name": "Panel", "children": [{"name": "Text", "Text": {}}]}]},
      {"name": "Mystery", "legacy.MysteryReveal": {"covers": ["Cover"], "lists": {"times_group": ["Ten", "Few"]}},
       "children": [{"name": "Cover", "AlphaGroup": {}}, {"name": "Ten", "AlphaGroup": {}},
                    {"name": "Few", "AlphaGroup": {}}]},
      {"name": "Flag", "Image": {},
       "legacy.ModeView": {"colors": {"normal": "#ff0000", "free": "#00ff00", "3": "#0000ff"}}},)");
    WriteContent("games/treasure_choice/main.scene.json", scene);
    Visit("treasure_choice");
  }
  PlayLook& Look() { return *World::Get().ActiveScene().FindFirst<PlayLook>(); }
  Color Flag() { return Find("Flag")->Get<Image>()->GetColor(); }
  // The answer has to be in place before the tap, which sends the choice.
  void Choose(int mode) {
    Answer("perform", "");
    Tap(fmt::format("Choice/Treasures/{}/Pick", mode));
  }
};

TEST_F(FreeGamesTest, TheChoiceWaitsForTheBadgeAndRevealsWhatTheMysteryHasOrHad) {
  // The five free games on record are what the badge announces as "+5". With the badge the choice
  // comes after 4.6 s, the second time after 4 s.
  Get<GameSessionRecord>().Update(Json::Parse(R"({"id":1,"free_remaining":5})"));
  const std::string event =
      R"({"type":"freespin_begin","mystery_choice":[{"times_group":0},{"times_group":1}]})";
  Task<> begin = Play(event);
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 4.6, 0.1);
  EXPECT_EQ(TextOf("Badge/Panel/Text"), "+5");
  Pass(0.5);
  EXPECT_TRUE(Find("Mystery/Cover"));
  // Treasure 5 carries the mystery. Whoever takes another sees what the second entry holds, group
  // 1 and so "Few"; taking 5 itself reveals the first entry, group 0 and so "Ten".
  Choose(3);
  ASSERT_TRUE(Comes("Mystery/Few"));
  Await(begin);
  EXPECT_FALSE(Find("Mystery/Cover") || Find("Mystery/Ten") || Find("Choice"));

  begin = Play(event);
  EXPECT_NEAR(SecondsOf([&] { return Comes("Choice"); }), 4, 0.1);
  Pass(0.5);
  // The second round must start covered again, without the figure revealed in the first.
  EXPECT_FALSE(Find("Mystery/Few"));
  Choose(5);
  EXPECT_TRUE(Comes("Mystery/Ten", 1));
  Await(begin);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(FreeGamesTest, ThePanelStaysForWhatTheTitleShowsAndClosesThoughThatFails) {
  auto& choice = *World::Get().ActiveScene().FindFirst<FreeModeChoice>();
  // The panel takes 5.8 s to close by itself or as long as the title's own show, whichever is
  // longer: 5.8 s for a show of 0 s, and 9 s for one of 9 s. The show throws at its end in both
  // cases.
  for (double seconds : {0., 9.}) {
    const Task<> event = choice.RenderAsync(Json::Object(), [seconds](int) -> Task<> {
      co_await Seconds(seconds);
      throw std::runtime_error("no such frog");
    });
    ASSERT_TRUE(Comes("Choice"));
    Pass(0.5);
    Choose(1);
    EXPECT_NEAR(SecondsOf([&] { return Goes("Choice"); }), std::max(seconds, 5.8), 0.2);
    Await(event);
  }
  const Task<> brokenOff = choice.RenderAsync(Json::Object());
  ASSERT_TRUE(Comes("Choice"));
  // Cancelling must take the panel away at once, without any time passing.
  brokenOff.Cancel();
  EXPECT_FALSE(Find("Choice"));
}

using ChoiceTest = SampleTitleTest;

TEST_F(ChoiceTest, AutoSpinChoosesForWhoIsNotWaitedFor) {
  for (const char* title : {"acacia_pride", "comet_run", "lion_lanterns", "moon_rabbit", "porcelain_dice",
                            "treasure_choice", "wishing_ginkgo"}) {
    SCOPED_TRACE(title);
    Visit(title, R"("free")");
    auto& autoSpin = Get<slots::AutoSpinManager>();
    autoSpin.SpecialEventHasTimeoutToSkip = true;
    autoSpin.EnableAutoSpin(2);
    // Nobody taps here, so auto spin can use up its two bets only if the choice gets made for him.
    EXPECT_TRUE(Until([&] { return !autoSpin.IsEnable(); }, 400));
  }
}

// None but the one that he has chosen; which one, the server doesn't tell.
TEST_F(ChoiceTest, WhoComesBackToFreeGamesOfNoKindSeesNoFigure) {
  for (const char* title : {"acacia_pride", "jade_gorge", "pond_choice", "royal_choice", "sunken_gates"}) {
    // The state has free spins left but names no mode, so after the second sign-in the look must
    // be the general "free" one.
    Visit(title, R"({"win":0,"events":[{"type":"spin","result":[["A1","B1","B2","A1"],["B1","A2","A3","A1"],
        ["B3","B2","A4","A1"],["A1","A2","A3","A1"],["B1","B2","B3","A1"]]}],"game":{"freespins":3}})");
    Bet();
    Pass(1);
    SignIn();
    Enter(title);
    EXPECT_EQ(World::Get().ActiveScene().FindFirst<PlayLook>()->Mode().Current(), "free") << title;
  }
}

TEST_F(ChoiceTest, NobodyChoosesForWhoIsThereOrCannotGetAtIt) {
  Visit("treasure_choice", R"("free")");
  auto& autoSpin = Get<slots::AutoSpinManager>();
  autoSpin.SpecialEventHasTimeoutToSkip = true;
  autoSpin.EnableAutoSpin(2);
  ASSERT_TRUE(Comes("Choice"));
  {
    // The cover lasts as long as this subscription, so the 30 s pass with a window over the
    // choice. After the tap on Auto the choice must outlast another 30 s.
    const Subscription window = Get<net::SystemStatus>().Cover();
    Pass(30);
    EXPECT_TRUE(Find("Choice/Treasures/3/Pick"));
  }
  Tap("SpinControls/Auto");
  Pass(30);
  Tap("Choice/Treasures/3/Pick");
  EXPECT_TRUE(BetEnds());
}

// The server takes no other choice for these, however late it deals them.
TEST_F(ChoiceTest, MoreFreeGamesOfTheSameKindAreOnlyAnnounced) {
  auto result = [](std::string_view event, int left) {
    return fmt::format(R"({{"win":0,"bet_standard":10000,"events":[{{"type":"spin","result":[["A1","B1","B2"],
        ["B1","B2","B3"],["B1","B2","B3"],["B1","B2","B3"],["B1","B2","B3"]]}},{}],
        "game":{{"freespins":{},"free_played":1,"free_mode":1}}}})",
                       event, left);
  };
  for (const char* title : {"treasure_choice", "moon_rabbit", "comet_run"}) {
    SCOPED_TRACE(title);
    Visit(title, fmt::format(R"({{"run":[{},{}]}})", result(R"({"type":"free_respin","times":1})", 1),
                             result(R"({"type":"bet_finish"})", 0)));
    Bet();
    ASSERT_TRUE(Until([&] { return Game().SpinResult().FreeSpins() == 1; }));
    // The next result is set aside and the cache emptied, as if the server were late. The
    // announcement has to come without it; only then is it given back, so that the bet can end.
    const Json next = Json::Array({Game().Cache().front()->Data()});
    Game().OnResetBatch(Json::Array());
    ASSERT_TRUE(Comes("FreeSpinBegin"));
    EXPECT_FALSE(Find("Choice"));
    Game().OnAddBatch(next);
    ASSERT_TRUE(BetEnds());
    EXPECT_THAT(Calls("perform"), IsEmpty());
  }
}

// Whether it takes another choice for the first one, or refuses it.
TEST_F(ChoiceTest, AfterALostAnswerTheFreeGamesAreThoseThatTheServerHas) {
  for (bool refuses : {false, true}) {
    SCOPED_TRACE(refuses);
    Visit("treasure_choice", R"("free")");
    Bet();
    ASSERT_TRUE(Comes("Choice"));
    Pass(0.5);
    // The choice reaches the server but its answers are cut off, six times over. So treasure 3
    // counts, and mode "3" must be shown although he then taps 5, whether that is taken or
    // refused.
    Server().Add({.on = "perform", .times = 6, .cut = server::Cut::after});
    Tap("Choice/Treasures/3/Pick");
    ASSERT_TRUE(Comes("DialogWindow"));
    Pass(0.5);
    Tap("Ok");
    Pass(0.5);
    if (refuses) Server().Add({.on = "perform", .answer = 422});
    Tap("Choice/Treasures/5/Pick");
    ASSERT_TRUE(Until([] {
      auto* look = World::Get().ActiveScene().FindFirst<PlayLook>();
      return look && look->IsFree();
    }));
    EXPECT_EQ(World::Get().ActiveScene().FindFirst<PlayLook>()->Mode().Current(), "3");
    EXPECT_FALSE(Find("DialogWindow"));
    EXPECT_TRUE(BetEnds());
    TakeErrors();
  }
}

TEST_F(FreeGamesTest, AChoiceThatFreeGamesBringAgainComesBackAfterAKill) {
  Deal(
      "treasure_choice",
      R"({"win":0,"bet_standard":10000,"events":[{"type":"spin","result":[["A1","B1","B2"],["B1","B2","B3"],["B1","B2","B3"],
      ["B1","B2","B3"],["B1","B2","B3"]]},{"type":"free_respin","mystery_choice":[{"times_group":0},{"times_group":1}]}],"free_modes":"treasures"})");
  SignIn();
  Enter("treasure_choice");
  Bet();
  ASSERT_TRUE(Comes("Choice"));
  // Signing in again while the choice is open stands for the kill; the choice must be offered anew
  // and still be open to a pick.
  SignIn();
  Enter("treasure_choice");
  ASSERT_TRUE(Comes("Choice", 6));
  Pass(0.5);
  Tap("Choice/Treasures/3/Pick");
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 6);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(FreeGamesTest, WhatFollowsTheModeGoesByItsNameAndAnUnknownOneChangesNothing) {
  EXPECT_EQ(Flag(), (Color{1, 0, 0}));
  // Mode 2 has no colour of its own and falls back to that of "free"; 3 has one. The unknown 9
  // leaves the blue of mode 3 and gives one error.
  for (auto [mode, color] : {std::pair(2, Color{0, 1, 0}), {3, Color{0, 0, 1}}, {9, Color{0, 0, 1}}}) {
    Look().Show(mode);
    EXPECT_EQ(Flag(), color) << mode;
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("there is no mode \"9\"")));
}

TEST_F(FreeGamesTest, AHintOnTheStripsLastsForOneSpin) {
  // The bars part the reels, so usually the three in the middle have a W and the outer two have
  // none. The hint puts one on reel 4, the last, and the next spin must take it away.
  const std::string usual = Drawn("W");
  EXPECT_EQ(usual, "|W|W|W|");
  Machine().AbortSpin();
  Pass(3);
  Look().HintOnStrips({{.reels = {4}, .only = "W"}});
  EXPECT_THAT(Drawn(""), EndsWith("|W"));
  Machine().AbortSpin();
  Pass(3);
  EXPECT_EQ(Drawn("W"), usual);
}

TEST_F(FreeGamesTest, TheTimerOfAnOlderBoostLeavesTheLabelAlone) {
  auto& boost = Get<slots::IWinBoostRenderer>();
  // Awaiting a boost takes 1 s, though its label stays longer. The second starts at 2.5 s, while
  // the first one's timer still runs; at 4.5 s the label must still be there, and at 5.6 s, 3.1 s
  // after the second start, be gone.
  EXPECT_NEAR(SecondsOf([&] { return Await(boost.RenderWinBoost(3)), true; }), 1, 0.1);
  Pass(1.5);
  boost.RenderWinBoost(5).Forget();
  Pass(2);
  EXPECT_EQ(TextOf("Boost/Panel/Text"), "×5");
  Pass(1.1);
  EXPECT_FALSE(Find("Boost/Panel"));
  // A boost of 1 multiplies nothing and must not bring up the label.
  Await(boost.RenderWinBoost(1));
  EXPECT_FALSE(Find("Boost/Panel"));
}

TEST_F(FreeGamesTest, APanelThatSlidesStandsWhereItStoodHoweverItIsHurried) {
  Object& cover = *Find("Mystery/Cover");
  const Vector2 home = cover.AnchoredPosition();
  const CountingPanel panel{
      .panel = cover.Get<AlphaGroup>(), .fadeIn = 1, .stay = 1, .fadeOut = 1, .slide = {0, -300}};
  // The panel slides in for 1 s, stays for 1 s and slides out for 1 s. So it is away from home at
  // 0.5 and 2.5 s, and at home at 1.5 and 4 s; completing it at any of these moments must put it
  // back exactly.
  for (double seconds : {0.5, 1.5, 2.5, 4.}) {
    TweenSequence show = panel.Show();
    Pass(seconds);
    EXPECT_EQ(cover.AnchoredPosition() == home, seconds == 1.5 || seconds == 4) << seconds;
    show.Complete();
    EXPECT_EQ(cover.AnchoredPosition(), home) << seconds;
  }
}

TEST_F(FreeGamesTest, CommonScreensStandInTheTitlesWorld) {
  // The task is let go, since the test looks at the screen while the event is still being shown.
  Play(R"({"type":"freespin_end","total_win":5000})").Forget();
  ASSERT_TRUE(Comes("FreeSpinEnd/Stage"));
  EXPECT_EQ(Find("FreeSpinEnd/Stage")->Get<Image>()->GetSprite(),
            Find("Scenery/Free")->Get<Image>()->GetSprite());
}

TEST_F(FreeGamesTest, ATapIsAwaitedForAsLongAsItTakes) {
  Button& button = *Find("PayTable")->Get<Button>();
  // No time limit is given, so after ten minutes the task must still run. It gives the index of
  // the tapped button, 0 for the only one; a cancelled wait must leave the button disabled.
  const Task<std::optional<size_t>> tap = slots::TapOrTimeOutAsync({&button});
  Pass(600);
  ASSERT_TRUE(tap.IsRunning());
  EXPECT_TRUE(button.IsInteractable());
  button.Clicked().Raise();
  EXPECT_EQ(Await(tap), 0);
  slots::TapOrTimeOutAsync({&button}).Cancel();
  EXPECT_FALSE(button.IsInteractable());
}

}  // namespace

}  // namespace tidewheel::legacy
