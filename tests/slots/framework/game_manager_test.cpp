/*
 * Plays whole bets through GameManager and AutoSpinManager and reads from the shared log what was
 * paid, spun and finished. A bet runs from "pays" to "finish" and may take several results on its
 * way: while free spins are left, the next result belongs to the same bet. "stands" comes after
 * the first spin of a paid bet, and a round resumed from free spins has neither "pays" nor
 * "stands". Many tests enter with a last result that is due for more, so that the game goes on
 * without StartBet.
 */
#include "slots/framework/spins/auto_spin_manager.h"
#include "tests/slots/framework/game.h"

namespace tidewheel::slots {
namespace {

// A last result whose bet is over, so after entering nothing is due and the game waits for
// StartBet.
constexpr const char* ended = R"({"id":4,"events":[{"type":"bet_finish"}]})";

TEST_F(SlotsTest, OneBetAtATime) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"type":"spin"},{"type":"bet_finish"},
                                     {"type":"bet_finish"}]}])");
  auto& manager = Get<GameManager>();
  int completed = 0;
  manager.BetAllEventRunCompleted().Subscribe([&] { ++completed; }).EndWith(*this);
  listener.canStart = false;
  EXPECT_FALSE(manager.StartBet());
  listener.canStart = true;
  EXPECT_TRUE(manager.StartBet());
  // While a bet runs, StartBet says true again but neither pays nor starts another. The doubled
  // events of the result must not double anything either: one "spins", one "finish", one
  // completion.
  EXPECT_TRUE(manager.StartBet());
  EXPECT_TRUE(manager.IsBetting().Current());
  services.loop.Advance(1);
  EXPECT_EQ(Log(), "shows 4, refused, pays, spins, stands, finish");
  EXPECT_FALSE(manager.IsBetting().Current());
  EXPECT_EQ(completed, 1);
}

// Whatever was won or bought is played, in whatever order it comes.
TEST_F(SlotsTest, ABetGoesOnWithAllThatItBrings) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"}],"game":{"freespins":2}},
                   {"id":6,"events":[{"type":"spin"}],"game":{"freespins":1,"free_played":1}},
                   {"id":7,"events":[{"type":"spin"},{"type":"bet_finish"}],"game":{"freespins":0}},
                   {"id":8,"events":[{"type":"spin"}],"game":{"freespins":1}},
                   {"id":9,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  // Results 5 to 7 are one bet, as 5 and 6 leave free spins. At its finish this marks a re-spin as
  // bought, so a second bet begins with 8 without StartBet, and the free spin that 8 leaves takes
  // 9.
  listener.onFinish = [this] { Play(R"([{"type":"result","data":{"paid_re_spin":true}}])"); };
  Get<GameManager>().StartBet();
  services.loop.Advance(10);
  EXPECT_EQ(Log(), "shows 4, pays, spins, stands, spins, spins, finish, pays, spins, stands, spins, finish");
  EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
}

TEST_F(SlotsTest, ABetIsConfirmedBeforeAnythingOfItsResultIsSeen) {
  reels.startSeconds = 5;
  for (bool isKnown : {false, true}) {
    reels.waitsForResult = isKnown;
    Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
    Get<GameManager>().StartBet();
    services.loop.Advance(1);
    // After one second the reels are still starting, which takes them five. Reels that wait for
    // the result have it by then, so it must be queued for confirmation or already sent; for the
    // others nothing may have been taken yet.
    EXPECT_EQ(pending.HasPendingConfirmInfos() || api.confirmed.size(), isKnown);
    services.loop.Advance(6);
    // The fake server outlives the scene, so its list is emptied here for the second round to
    // count from zero.
    EXPECT_EQ(std::exchange(api.confirmed, {}).size(), 1u);
    EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
  }
}

TEST_F(SlotsTest, FreeSpinsGoOnWhereTheyWere) {
  Enter(R"({"id":4,"game":{"freespins":1,"free_played":2}})",
        R"([{"id":5,"win":1000000,"events":[{"type":"spin"},{"type":"bet_finish"}]}])", 300, 700);
  EXPECT_TRUE(Get<GameManager>().IsBetting().Current());
  network.isReachable = false;
  services.loop.Advance(5);
  // Although the bet counts as running, no spin may start while the network is gone.
  EXPECT_EQ(Log(), "shows 4");
  network.isReachable = true;
  services.loop.Advance(5);
  EXPECT_EQ(Log(), "spins, finish");
  // 300 were pending, and a win of 1000000 millionths of the resumed bet of 700 adds 700.
  EXPECT_EQ(Get<GameDataSource>().PendingWin(), 1000);
  EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
}

TEST_F(SlotsTest, AFailureEndsItsBetAndNotTheGame) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  auto& manager = Get<GameManager>();
  // The step breaks once, at the first bet, before any result has been taken. That bet is paid
  // back and auto spin ends, though it had ten bets to go.
  reels.breaks.step = "StartSpinAsync";
  Get<AutoSpinManager>().EnableAutoSpin(10);
  services.loop.Advance(1);
  EXPECT_FALSE(manager.IsBetting().Current());
  EXPECT_EQ(Log(), "shows 4, pays, is paid back");
  EXPECT_FALSE(Get<AutoSpinManager>().IsEnable());
  EXPECT_TRUE(manager.StartBet());
  services.loop.Advance(1);
  // The failed bet has not used up result 5, so the next one plays it.
  EXPECT_EQ(Get<GameDataSource>().SpinResult().Id(), 5);
}

TEST_F(SlotsTest, ABrokenResultIsSettledAllTheSame) {
  // An event without a type stands between good ones; the free spin and the finish behind it must
  // still come.
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"is":"broken"}],"game":{"freespins":1}},
                   {"id":6,"events":[{"type":"spin"},{"is":"broken"},{"type":"bet_finish"}]}])");
  Get<GameManager>().StartBet();
  services.loop.Advance(2);
  EXPECT_EQ(Log(), "shows 4, pays, spins, stands, spins, finish");
  EXPECT_FALSE(Get<GameManager>().IsBetting().Current());
}

// Whichever step fails, and when: all that was won is played, each bet is paid and settled once.
TEST_F(SlotsTest, NoBrokenStepStopsTheGame) {
  const std::string steps[] = {"Initialize",
                               "StartSpinAsync",
                               "RenderSpinAsync",
                               "OnSpinStart",
                               "OnStartRunSpinResultEvents",
                               "OnBetFirstSpinStopped",
                               "OnBetFinish"};
  for (const std::string& step : steps) {
    for (int times = 1; times <= 3; ++times) {
      // Reels that wait for the result take it at another point of the bet, so the second round of
      // each step runs with those.
      reels.waitsForResult = times == 2;
      SCOPED_TRACE(step + " " + std::to_string(times));
      // Set before Enter, since Initialize is called there. Both fakes get the same step, but each
      // name is passed by just one of them.
      reels.breaks = listener.breaks = {.step = step, .times = times};
      Enter(ended, R"([{"id":5,"events":[{"type":"spin"}],"game":{"freespins":2}},
                       {"id":6,"events":[{"type":"spin"}],"game":{"freespins":1,"free_played":1}},
                       {"id":7,"events":[{"type":"spin"},{"type":"bet_finish"}]},
                       {"id":8,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
      int played = 0;
      // Two bets cover the batch, 5 to 7 and then 8. A bet that fails before it takes a result is
      // paid back and has to be started again, which is why a third try is allowed.
      while (Get<GameDataSource>().SpinResult().Id() < 8 && ++played < 4) {
        EXPECT_TRUE(Get<GameManager>().StartBet());
        services.loop.Advance(10);
        ASSERT_FALSE(Get<GameManager>().IsBetting().Current());
      }
      // A bet that was paid back cancels out, so two remain however many were started.
      EXPECT_EQ(std::ranges::count(log, "pays") - std::ranges::count(log, "is paid back"), 2);
      EXPECT_EQ(std::ranges::count(log, "finish"), 2);
      log.clear();
    }
  }
}

TEST_F(SlotsTest, WhateverWasInterruptedGoesOn) {
  struct {
    const char *last, *log;
  } cases[] = {
      {R"({"id":4,"game":{"freespins":1,"free_played":2}})", "shows 4, spins, finish"},
      {R"({"id":4,"game":{"freespins":1},"initial_layout":[["a"]]})", "shows 4, spins, finish"},
      {R"({"id":4,"paid_re_free":true,"events":[{"type":"bet_finish"}]})",
       "shows 4, pays, spins, stands, finish"},
      {R"({"id":4,"paid_re_spin":true,"events":[{"type":"bet_finish"}]})",
       "shows 4, pays, spins, stands, finish"},
      {R"({"id":4,"events":[{"type":"freespin_begin"}]})", "shows 4, spins, finish"},
      {R"({"id":4})", "shows 4"},
  };
  // For the case that stopped at freespin_begin: the event is played again on entering, and this
  // hands out the free spin that then takes result 5.
  common.onFreeSpinBegin = [this] { Play(R"([{"type":"result","data":{"game":{"freespins":1}}}])"); };
  for (auto& each : cases) {
    SCOPED_TRACE(each.last);
    Enter(each.last, R"([{"id":5,"win":1000000,"events":[{"type":"spin"},{"type":"bet_finish"}]}])", 300,
          700);
    auto& game = Get<GameDataSource>();
    // Compared as a string_view, because two const char pointers would compare by address.
    bool isDue = each.log != std::string_view("shows 4");
    EXPECT_EQ(game.IsBetting().Current(), isDue);
    if (isDue) Get<GameManager>().StartBet();  // does nothing
    services.loop.Advance(5);
    EXPECT_EQ(Log(), each.log);
    // Where a round is due, its win at the resumed bet of 700 joins the 300 that were pending.
    EXPECT_EQ(game.PendingWin(), isDue ? 1000 : 300);
    EXPECT_FALSE(game.IsBetting().Current());
    // The resumed bet holds for the interrupted round alone; afterwards the ordinary bet is back.
    EXPECT_EQ(game.Bet(), 1);
  }
}

// Some servers deal no more until he has chosen.
TEST_F(SlotsTest, WhoHasMoreFreeSpinsToChooseIsAskedAgainThoughSomeAreLeft) {
  // Registered before Enter, because the last result's event is played again on entering. The
  // batch is empty, so result 5 can come from this handler alone, and without the replay the three
  // free spins left would find nothing to play.
  events.Register("free_respin", {*this, [this] {
                                    Get<GameDataSource>().OnResetBatch(Json::Parse(
                                        R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])"));
                                  }});
  Enter(R"({"id":4,"events":[{"type":"free_respin"}],"game":{"freespins":3,"free_played":2}})", "[]");
  services.loop.Advance(5);
  EXPECT_EQ(Log(), "shows 4, spins, finish");
}

TEST_F(SlotsTest, BoughtRoundsWaitForTheNetwork) {
  Enter(R"({"id":4,"paid_re_spin":true})", R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  network.isReachable = false;
  services.loop.Advance(5);
  // A bought round begins like a new bet, with "pays", so that too has to wait until the network
  // is back.
  EXPECT_EQ(Log(), "shows 4");
  network.isReachable = true;
  services.loop.Advance(5);
  EXPECT_EQ(Log(), "pays, spins, stands, finish");
}

// The events of the bet end there; the server settles it.
TEST_F(SlotsTest, WhoHasLeftIsOfferedNothing) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  Get<GameManager>().StartBet();
  // Any JSON but null lets the fake accept the leave. The spin under way still comes to a stand,
  // but "finish" must not follow.
  api.left = R"({"events":[]})";
  Get<net::GameSyncService>().Leave();
  services.loop.Advance(5);
  EXPECT_EQ(Log(), "shows 4, pays, spins, stands");
}

TEST_F(SlotsTest, TheSceneCanGoAtAnyMoment) {
  // Without prices the questions go on repeating, so one that outlived its scene would show up in
  // offers.asked.
  offers.prices.reset();
  net::Logged logged;
  // The scene is taken away at 0 to 4.9 seconds after entering, in steps of a tenth, so that it
  // goes in the middle of spins, events, confirmations and waits alike.
  for (int moment = 0; moment < 50; ++moment) {
    Enter(ended, R"([{"id":5,"win":1,"double_win_offer":{},"events":[{"type":"spin"}],"game":{"freespins":1}},
                     {"id":6,"re_spin_offer":{},"events":[{"type":"spin"},{"type":"bet_finish"}]},
                     {"id":7,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
    listener.onFinish = [this] { Play(R"([{"type":"result","data":{"paid_re_spin":true}}])"); };
    Get<AutoSpinManager>().EnableAutoSpin(1);
    services.loop.Advance(moment * 0.1);
    Get<GameManager>().SpeedUpCurrentStep();
    scene.reset();
    offers.asked.clear();
    // Cleared after the scene has gone, so that whatever is found later was written by something
    // left running.
    log.clear();
    services.loop.Advance(5);
    EXPECT_THAT(log, testing::IsEmpty()) << moment;
    EXPECT_THAT(offers.asked, testing::IsEmpty()) << moment;
  }
  EXPECT_EQ(logged.errors, 0) << logged.lines;
}

TEST_F(SlotsTest, AutoSpinStartsSoManyBets) {
  std::string batch = "[";
  for (int id = 5; id < 25; ++id) {
    batch += fmt::format(R"({}{{"id":{},"events":[{{"type":"spin"}},{{"type":"bet_finish"}}]}})",
                         id == 5 ? "" : ",", id);
  }
  Enter(ended, (batch + "]").c_str());
  auto& manager = Get<AutoSpinManager>();
  auto last = [this] { return Get<GameDataSource>().SpinResult().Id(); };
  // Holds auto spin back while its number is changed. The ten bets that were called off must not
  // be added to the three, which end at result 7.
  reels.canSpin.Set(false);
  manager.EnableAutoSpin(10);
  manager.DisableAutoSpin();
  manager.EnableAutoSpin(3);
  reels.canSpin.Set(true);
  services.loop.Advance(10);
  EXPECT_EQ(last(), 7);
  EXPECT_FALSE(manager.IsEnable());

  // With -1 there is no number to count down; auto spin ends when the listener refuses a bet.
  manager.EnableAutoSpin(-1);
  services.loop.Advance(2.2);
  listener.canStart = false;
  services.loop.Advance(2);
  EXPECT_FALSE(manager.IsEnable());
  EXPECT_GT(last(), 9);
}

TEST_F(SlotsTest, WhatBeginsByItselfWaitsForThePlayerAndHisOwnPressDoesNot) {
  Enter(ended, R"([{"id":5,"events":[{"type":"spin"}],"game":{"freespins":1}},
                   {"id":6,"events":[{"type":"spin"},{"type":"bet_finish"}]},
                   {"id":7,"events":[{"type":"spin"},{"type":"bet_finish"}]}])");
  auto last = [this] { return Get<GameDataSource>().SpinResult().Id(); };
  auto& status = Get<net::SystemStatus>();
  Subscription call = status.EnterBusy();
  // The player's own press works during the call, while the free spin and the auto spin bet that
  // follow must wait.
  EXPECT_TRUE(Get<GameManager>().StartBet());
  Get<AutoSpinManager>().EnableAutoSpin(1);
  for (int id : {5, 6}) {  // a free spin is due, and then the next bet
    services.loop.Advance(60);
    EXPECT_EQ(last(), id);
    call.End();
    // Taken with no time passing since the call ended, so the game finds no gap in which to begin.
    Subscription words = status.Cover();  // of its answer
    services.loop.Advance(60);
    EXPECT_EQ(last(), id);
    words.End();
    services.loop.Advance(0.1);
    // Busy again before the spin just begun is over, so that the next start meets it.
    call = status.EnterBusy();
  }
  EXPECT_EQ(last(), 7);
}

// It may be the last that is there: the server makes the next when the player has chosen.
TEST_F(SlotsTest, AutoSpinTakesTheLastResultAndNothingIsMissing) {
  // The first result has no spin and finishes at once, so the second bet wants its result when the
  // confirmation of the first has hardly been sent.
  const std::string quick = R"({"id":5,"events":[{"type":"bet_finish"}]})",
                    slow = R"({"id":6,"events":[{"type":"spin"}]})";
  reels.waitsForResult = true;
  for (bool comesLate : {false, true}) {
    // Here 6 is missing from the batch and comes with the answer to the confirmation of 5. The
    // game has to wait for it and not report "nothing to play".
    if (comesLate) api.answer = R"({"batch":[)" + slow + "]}";
    Enter(ended, ("[" + quick + (comesLate ? "" : "," + slow) + "]").c_str());
    Get<AutoSpinManager>().EnableAutoSpin(2);
    // Shorter than the half second that the reels take to show a result, so the second spin has no
    // "stands" yet.
    services.loop.Advance(0.4);
    EXPECT_EQ(Log(), "shows 4, pays, spins, finish, pays, spins") << comesLate;
  }
}

}  // namespace
}  // namespace tidewheel::slots
