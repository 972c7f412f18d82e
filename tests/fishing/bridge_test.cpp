/*
 * Tests the fishing game as a part of the whole app, with a server that runs beside it. Each test
 * signs in, enters the sea from the lobby and compares three views of the same money: the seat's
 * score, the balance in the app and the coins that the server keeps. Shots and wins go to the
 * server as numbered records in confirm calls, so several tests read those or make them fail.
 * Others look at what outlives a visit, such as counters, achievements, objects and the chosen
 * shot.
 */
#include "account/money/current_user_balance.h"
#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/controls/touch/input.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/touch/mobile_interface.h"
#include "net/session/game_sync_service.h"
#include "server/games/game_sessions.h"
#include "server/server.h"
#include "slots/framework/game_recording.h"
#include "tests/fishing/sea.h"
#include "video/recording/video_local_manager.h"

namespace tidewheel::fishing {

namespace {

class FishingInTheApp : public SeaTest {
 protected:
  // The lobby's first game, to be written before the start.
  void WriteSea(std::string_view betType) {
    // The doubled braces are single ones once fmt has filled in the bet type.
    WriteContent("server/games/fishing.json",
                 fmt::format(R"({{"order": 0, "kind": "fishing", "pay_rate_mode": 7,
    "node": {{"type": "entrance_loader", "parent": "loop_scroll_container"}},
    "info": {{"id": "70", "bet_type": "{}",
             "game_levels": [{{"id": "1", "game_zone_id": "700", "bets": [1000]}}]}}}})",
                             betType));
  }
  // From the lobby, until the game has started; its sea is empty.
  void GoFishing(int64_t coins = 50'000'000) {
    // The balance is set before the sea is entered, since the server picks the worth of a score by
    // it.
    SignIn();
    SetCoins(coins);
    DiveIn();
    MobileInterface::SetPlayerFireScore(10);
  }
  void DiveIn() {
    Enter("fishing");
    ASSERT_TRUE(Until([] { return MobileInterface::GetPlayer(); }));
    // Stops the supply before it clears the sea, so that no new fish comes in after the clearing.
    // Tests then know which fish a shot can hit.
    MobileInterface::FishGenerate_StopGen();
    Game().FishGenerator->KillAllImmediate();
  }
  void BeInLobby() {
    ASSERT_TRUE(Comes("TopBar"));
    ASSERT_TRUE(Goes("Transition"));
    Pass(2);
  }
  void SetCoins(int64_t coins) {
    // Both sides are told: the script changes what the server keeps, the action what the app
    // shows. With one alone, the later comparisons of the two would fail.
    Server().Script(
        Json::Parse(fmt::format(R"({{"kept": "player", "set": {{"balance": {{"coin": {}}}}}}})", coins)));
    Await(Play(fmt::format(R"({{"type": "sync_balance", "coin": {}}})", coins)));
  }
  void Touch(double seconds = 0.1) {
    Do(fmt::format(R"({{"do": "tap", "on": {{"path": "Water"}}, "hold": {}}})", seconds));
  }
  int64_t CoinsOnServer() { return ServerKeeps()["balance"]["coin"].Integer(); }
  std::vector<std::string> Confirmed() {
    std::vector<std::string> sent;
    // The records as they were sent, one text for each call, so tests compare order, amounts and
    // ids at once.
    for (const server::Call& call : Server().Received("confirm"))
      sent.push_back(call.fields["confirm_infos"].Text());
    return sent;
  }
};

TEST_F(FishingInTheApp, AShotCostsAndACatchPays) {
  WriteSea("coin");
  SignIn();
  SetCoins(50'000'000);
  Tap("FishingEntrance");
  ASSERT_TRUE(Comes("Water"));
  Pass(0.9);
  EXPECT_EQ(Game().GetState(), GameMain::State::Idle);
  Pass(0.2);
  // One score is worth 1000 coins here, so 50'000'000 coins make 50'000.
  EXPECT_EQ(Seat().Score(), 50'000);
  EXPECT_EQ(MobileInterface::GetPlayerFireScore(), 1) << "a newcomer begins with the cheapest shot";
  MobileInterface::SetPlayerFireScore(10);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), 0.04f);
  MobileInterface::FishGenerate_StopGen();
  Game().FishGenerator->KillAllImmediate();
  ASSERT_TRUE(Goes("Transition"));

  Put("swordfish", {0, 200});
  Await(Play(R"({"type": "set_boost", "value": 1000, "count": 2})"));
  Touch();
  // A shot of 10 costs 10 times 1000 coins. The win of 250'000 then makes 50'240'000, and the
  // score 50'240.
  EXPECT_EQ(Coins(), 49'990'000);
  ASSERT_TRUE(Until([] { return Game().NumFishAlive == 0; }, 1));
  EXPECT_EQ(Coins(), 50'240'000);
  EXPECT_EQ(Seat().Score(), 50'240);
  EXPECT_TRUE(Until([] { return All<FlyingCoin>().size() == 5; }, 2));
  EXPECT_TRUE(Find("GoldCoin"));
  EXPECT_THAT(Confirmed(), testing::ElementsAre(R"([{"event":"shoot","amount":10000,"count":1,"id":0}])",
                                                R"([{"event":"win","amount":250000,"count":1,"id":1}])"));
  EXPECT_EQ(CoinsOnServer(), 50'240'000);

  // The next visit counts from 0 again, in a session of its own.
  Tap("shezhi");
  BeInLobby();
  DiveIn();
  // The shot is still 10 from the visit before; one tap makes it 20, which costs 20'000.
  Tap("More");
  Touch();
  Pass(0.1);
  EXPECT_EQ(Confirmed().back(), R"([{"event":"shoot","amount":20000,"count":1,"id":0}])");
  EXPECT_EQ(CoinsOnServer(), 50'220'000);
}

TEST_F(FishingInTheApp, ASeaForGemsShowsGems) {
  WriteSea("gem");
  SignIn();
  Await(Play(R"({"type": "sync_balance", "gem": 5000})"));
  DiveIn();
  const int64_t coins = Coins();
  EXPECT_EQ(TextOf("UI_CreditBoard/Score"), "5,000");
  Touch();
  // A shot takes one gem, and the balance in coins stays as it was.
  EXPECT_EQ(TextOf("UI_CreditBoard/Score"), "4,999");
  EXPECT_EQ(Coins(), coins);
}

TEST_F(FishingInTheApp, NoScorePaysForAShotThatTheBalanceCannot) {
  GoFishing(150);
  MobileInterface::SetPlayerFireScore(200);
  // Lifts the score to the 200 that the shot costs, while the balance stays at 150. The balance
  // has to decide.
  MobileInterface::ChangePlayerScore(50);
  Touch(1);
  ASSERT_TRUE(Comes("DialogWindow"));
  // The finger is down for a whole second, yet only one window opens.
  EXPECT_EQ(core::Utils::LayerSorter().CanvasCount(), 1);
  EXPECT_EQ(SeatGun().NumBulletInWorld, 0);
  EXPECT_THAT(Confirmed(), testing::IsEmpty());
  EXPECT_EQ(Coins(), 150);
}

TEST_F(FishingInTheApp, NoShotCostsMoreThanATenthOfWhatHeHas) {
  SignIn();
  // The unit grows at each limit so that a shot of 1000 comes to a tenth at most: at 10'000'000
  // coins the unit is 1000, and the shot costs 1'000'000.
  for (auto [coins, unit] : {std::pair<int64_t, int64_t>(0, 1),
                             {9'999'999, 1},
                             {10'000'000, 1000},
                             {9'999'999'999, 1000},
                             {10'000'000'000, 1'000'000},
                             {10'000'000'000'000, 1'000'000'000}}) {
    SetCoins(coins);
    Server().Act(Me(), [&, unit = unit](server::Casino& casino) {
      const Json events = server::EnterZone(casino, "700")["events"];
      EXPECT_EQ(server::FindBy(events, "type", "set_bet_unit")["unit"], Json(unit));
    });
  }
  // Also once he has lost some.
  GoFishing(10'000'000);
  EXPECT_FALSE(Find("Earned")) << "he has brought all of it";
  MobileInterface::SetPlayerFireScore(1000);
  Server().Add({.on = "confirm", .cut = server::Cut::after});  // which would have told it
  Touch();
  // The first shot leaves 9'000'000, below the limit, so the unit falls to 1 although the answer
  // to the confirm was lost.
  EXPECT_TRUE(Until([] { return Game().BetUnit == 1; }, 2));
  Pass(0.5);
  Touch();
  Pass(0.1);
  // 1'000'000 for the first shot and 1000 for the second. The server agrees, so nothing was booked
  // twice.
  EXPECT_EQ(Coins(), 8'999'000);
  EXPECT_EQ(CoinsOnServer(), 8'999'000);
  EXPECT_FALSE(Find("Earned"));
}

TEST_F(FishingInTheApp, WhoComesBackRicherStillFiresForAsMuch) {
  GoFishing(5'000'000);
  MobileInterface::SetPlayerFireScore(1000);
  Tap("shezhi");
  BeInLobby();
  SetCoins(20'000'000);
  DiveIn();
  // At unit 1 he fired 1000 coins. At unit 1000 the same amount is a score of 1, so the shot still
  // costs 1000.
  EXPECT_EQ(Game().BetUnit, 1000);
  Touch();
  EXPECT_EQ(Coins(), 19'999'000);
}

TEST_F(FishingInTheApp, AShotCostsWhatHeChoseAsFarAsTheUnitHasIt) {
  SignIn();
  SetCoins(50'000'000);
  DiveIn();
  struct {
    int64_t unit, chosenScore;
    const char* price;
  } steps[] = {{1, 0, "1K"},                                              // he has chosen nothing yet
               {1, 10, "10"},     {1000, 0, "1K"},      {1, 0, "10"},     // rich for a while
               {1000, 10, "10K"}, {1, 0, "1K"},         {1000, 0, "1K"},  // poor for a while
               {1000, 2, "2K"},   {1'000'000, 0, "1M"}, {1'000'000, 1, "1M"}, {1000, 0, "1M"}};
  // A chosen score of 0 leaves the choice as it is. The 10 coins chosen at unit 1 can't be had at
  // unit 1000, which asks at least 1K, but they come back with unit 1. A fall is different: 10K
  // becomes 1K at unit 1, the most for a score of 1000, and stays 1K when the unit rises again.
  for (auto [unit, chosenScore, price] : steps) {
    Await(Play(fmt::format(R"({{"type": "set_bet_unit", "unit": {}}})", unit)));
    MobileInterface::SetPlayerFireScore(chosenScore);
    EXPECT_EQ(TextOf("Gun/Price"), price) << unit;
  }
}

TEST_F(FishingInTheApp, TheFirstFingerOnTheWaterAimsAndFires) {
  using enum InputEvent::Type;
  GoFishing();
  auto touch = [](InputEvent::Type type, int finger, Vector2 at) {
    Input::Get().Handle({.type = type, .position = at, .finger = finger});
  };
  // No fish swims here, so a balance that sinks within a second means shots and no win can hide
  // their cost.
  auto fires = [this] {
    const int64_t before = Coins();
    Pass(1);
    return Coins() < before;
  };
  touch(PointerDown, 1, {640, 600});
  touch(PointerMove, 1, {300, 500});
  const Quaternion aim = SeatGun().TsGun->LocalRotation();
  EXPECT_GT(std::abs(SeatGun().TsGun->Up().x), 0.3f);
  // A second finger neither turns the gun nor, when it is lifted, stops the fire of the first.
  touch(PointerDown, 2, {900, 500});
  touch(PointerMove, 2, {1000, 500});
  EXPECT_EQ(SeatGun().TsGun->LocalRotation(), aim);
  touch(PointerUp, 2, {1000, 500});
  EXPECT_TRUE(fires());
  touch(PointerUp, 1, {300, 500});
  EXPECT_FALSE(fires());

  // Also one that came while a window lay open.
  Object& window = World::Get().Make("Window");
  window.Add<Canvas>();
  Subscription open = core::Utils::LayerSorter().Set(window);
  // The touch begins under the window and fires nothing. Once the window is gone the same finger
  // fires, without a new touch.
  touch(PointerDown, 1, {300, 500});
  EXPECT_FALSE(fires());
  open.End();
  EXPECT_TRUE(fires());
}

TEST_F(FishingInTheApp, ANewUnitChangesScoreAndPriceButNotWhatFlies) {
  GoFishing(12'345'000);
  Put("sprat", {0, 300});
  Force(1);
  Touch();
  // The shot of 10'000 has been paid and is still on its way while the unit changes three times in
  // a row; nothing waits in between. At 1'000'000 the 12'335'000 coins left make a score of 12,
  // the rest being cut off.
  for (auto [unit, score, price] : {std::tuple(1, 12'335'000, "1K"), {5, 0, "1B"}, {1'000'000, 12, "1M"}}) {
    Play(fmt::format(R"({{"type": "set_bet_unit", "unit": {}}})", unit)).Forget();
    EXPECT_EQ(Seat().Score(), score);
    EXPECT_EQ(TextOf("Gun/Price"), price);
  }
  ASSERT_TRUE(Comes("Digits"));
  // The win is reckoned at the unit of the shot: twice 10'000, which makes 12'355'000 in the end.
  EXPECT_EQ(TextOf("Digits"), "20K");
  Pass(1);
  EXPECT_EQ(Coins(), 12'355'000);

  // An action without a unit is reported and leaves the last one in force.
  Await(Play(R"({"type": "set_bet_unit"}, {"type": "set_pay_rate", "mode": -3}, {"type": "set_pay_rate"})"));
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("names no unit")));
  EXPECT_EQ(Game().BetUnit, 1'000'000);
  EXPECT_FLOAT_EQ(Game().Odds.GainRatio(), 0.0005f);
}

TEST_F(FishingInTheApp, AHeldGunRestsWhileTheLeaveIsUnderWay) {
  GoFishing(1'000'000);
  SeatGun().StartFire();
  Pass(1);
  // The answer to the leave takes 2 seconds, longer than the 1.5 in which the balance must not
  // move.
  Server().Script(Json::Parse(R"({"on": "perform", "delay": 2})"));
  Tap("shezhi");
  const int64_t coins = Coins();
  // Put in only now, so a shot that still left the gun would have something to hit.
  Put("gold_shark");
  Force(9);
  Pass(1.5);
  EXPECT_EQ(Coins(), coins);
  BeInLobby();
  EXPECT_EQ(CoinsOnServer(), coins);
}

TEST_F(FishingInTheApp, WhenConfirmsFailTheGunRestsAndLeavingLosesNothing) {
  GoFishing(1'000'000);
  // Four refusals in a row bring up the window.
  Server().Script(Json::Parse(R"({"on": "confirm", "answer": 500, "times": 4})"));
  SeatGun().StartFire();
  ASSERT_TRUE(Comes("DialogWindow"));
  const int64_t coins = Coins();
  Pass(3);
  EXPECT_EQ(Coins(), coins);
  // The app has already taken off shots that the server doesn't know of. Leaving hands them in,
  // after which both have the same sum.
  EXPECT_LT(coins, CoinsOnServer());
  TapText("Leave");
  BeInLobby();
  EXPECT_EQ(CoinsOnServer(), coins);
  EXPECT_EQ(Coins(), coins);
  TakeErrors();
}

// Films nothing and only writes down which calls came, in their order, with bet, win and ratio at
// the stop.
struct FilmNotes : slots::IGameRecording, Scoped {
  void TakeThumbnail() override { notes.push_back("thumbnail"); }
  void StartRecordingOrResetTimeOutChecking() override { notes.push_back("film"); }
  Task<Json> StopRecordingAsync(int64_t bet, int64_t win, double ratio) override {
    notes.push_back(fmt::format("{} {} {}", bet, win, ratio));
    co_return Json();
  }
  Task<> ShareAsync(Json) override { co_return; }

  std::vector<std::string> notes;
};

TEST_F(FishingInTheApp, AFormationIsFilmedWithItsBestWin) {
  // Set before the game is entered, since the bindings are made while its container is built.
  installMore = [](Container& game) { game.Bind<FilmNotes>().As<slots::IGameRecording>().IntoChildren(); };
  GoFishing();
  auto winOn = [&](const char* kind) {
    Put(kind);
    Force(1);
    Shoot();
    Pass(0.3);
  };
  // Caught before the scene change, so it belongs to no film.
  winOn("gold_shark");
  Game().EvtMainProcess_PrepareChangeScene.Raise();
  Game().EvtMainProcess_FinishChangeScene.Raise();
  for (const char* kind : {"sprat", "turtle", "octopus"}) winOn(kind);
  Game().EvtMainProcess_FinishPrelude.Raise();
  // A second film without a catch: it starts with the preparation, stops with the end of the
  // prelude and reports zeros.
  Game().EvtMainProcess_PrepareChangeScene.Raise();
  Game().EvtMainProcess_FinishPrelude.Raise();
  // The stop names the best single win, 200000 for a bet of 10000 and thus a ratio of 20, not the
  // sum of the three.
  EXPECT_THAT(Get<FilmNotes>().notes,
              testing::ElementsAre("film", "thumbnail", "thumbnail", "10000 200000 20", "film", "0 0 0"));
}

TEST_F(FishingInTheApp, ABigCatchIsKeptAsAReplay) {
  // Has to be set before the game starts.
  records = true;
  GoFishing();
  // The frame of the shot is the first to be drawn, and the confirm waits for that, in real time.
  Await(Play(R"({"type": "sync_game_common_config", "confirm_time_out": 100000})"));
  Game().EvtMainProcess_PrepareChangeScene.Raise();
  Put("octopus");
  Force(1);
  Shoot();
  Pass(0.3);
  Game().EvtMainProcess_FinishPrelude.Raise();
  const auto& replays = Get<video::VideoLocalManager>().Replays().Current();
  // Has to hold before the next lines, which look at the first replay.
  ASSERT_TRUE(Until([&] { return !replays.empty(); }, 1));
  EXPECT_GT(replays[0]->ratio, 1);
  EXPECT_THAT(replays[0]->game, testing::HasSubstr("fishing"));
}

// VISITS=100 for the long form.
TEST_F(FishingInTheApp, CountersOutliveAVisitAndAnAchievementPopsUpOnce) {
  // Two visits with one catch each; the counters below have to add them up over both.
  GoFishing(400'000);
  for (int visit = 0; visit < 2; ++visit) {
    Put("sprat");
    Force(1);
    Shoot();
    Tap("shezhi");
    BeInLobby();
    DiveIn();
  }
  EXPECT_EQ(Calls("perform").size(), 2u);
  EXPECT_EQ(PlayerRecords::HitSum.Val(), 2);
  EXPECT_EQ(PlayerRecords::GameFishSum.Val(), 2);
  // Raised a second time by hand: the bar must not be built twice.
  Moudle_main::Singlton().EvtGameStart.Raise();
  EXPECT_EQ(Find("Bar")->Parent()->Children().size(), 1u);

  auto miss = [this](int times) {
    // With odds this high a catch is practically out of the question, so each shot counts as a hit
    // without one.
    Put("turtle").Odds = 100'000'000;
    for (; times > 0; --times) {
      Pass(0.5);
      Shoot();
    }
    Pass(0.1);
  };
  miss(9);
  EXPECT_FALSE(Find("Earned"));
  // Nine hits aren't enough; the tenth brings the sign.
  miss(1);
  EXPECT_EQ(TextOf("Earned/Goal"), "10 hits without a catch");
  // The sign stays for about 5 seconds: with the 0.1 at the end of miss it is still there after
  // 4.8 and gone after 5.1.
  Pass(4.7);
  EXPECT_TRUE(Find("Earned"));
  Pass(0.3);
  Await(Play(R"({"type": "sync_level_values", "level": 12})"));
  miss(1);
  EXPECT_FALSE(Find("Earned"));

  Tap("chengjiu");
  EXPECT_TRUE(Find("Cup2/cup(y)"));
  EXPECT_FALSE(Find("Cup3/cup(y)"));
  EXPECT_TRUE(Find("Cup6/cup(y)"));
  EXPECT_FALSE(Find("Cup7/cup(y)"));
  EXPECT_FALSE(Game().IsPlayable());
  Tap("fanhui");
  miss(1);
  // Ten misses, one after the sign had gone and one after the page was closed.
  EXPECT_EQ(PlayerRecords::MissHitSum.Val(), 12) << "the gun fires again";

  // Comes in anew; what was earned before doesn't pop up again.
  GoFishing(400'000);
  Pass(1);
  EXPECT_FALSE(Find("Earned"));
  // Jumps over the goal of 20, so the check can't be for exactly that number. It is made with the
  // next shot.
  PlayerRecords::GameFishSum.SetVal(21);
  miss(1);
  EXPECT_EQ(TextOf("Earned/Goal"), "Catch 20 fish");
}

TEST_F(FishingInTheApp, VisitsLeaveNothingBehind) {
  SignIn();
  SetCoins(1'000'000'000);
  std::string third;
  double memory = 0;
  // VISITS has to be 3 or more, or there are no counts to compare with.
  for (int visit = 1; visit <= Repeats("VISITS", 5); ++visit) {
    DiveIn();
    MobileInterface::FishGenerate_StartGen();
    Put("turtle");
    Force(1);
    Touch(2);
    Tap("shezhi");
    BeInLobby();
    // Measured after the third visit, so what the first ones load and keep is already in the
    // counts. The memory is only printed, not checked.
    if (visit != 3) continue;
    third = Counts();
    memory = Do(R"({"do": "stats"})")["memory_mb"].Real();
  }
  EXPECT_EQ(Counts(), third);
  std::cout << third << "; memory from " << memory << " to " << Do(R"({"do": "stats"})")["memory_mb"]
            << " MB\n";
}

TEST_F(FishingInTheApp, TheServerBooksEachIdOnceAlsoLateAndAfterTheLeave) {
  GoFishing();
  // Session and player are noted before the leave, to send records for them afterwards.
  const std::string session = Get<net::GameSyncService>().GameSessionId();
  const server::PlayerId player = Server().Received("enter").back().player;
  Tap("shezhi");
  BeInLobby();
  // From 50'000'000: the first call books -1000 and +5000, though id 1 is still missing. The
  // second skips the repeated id 0 and books the late id 1, -300. The third repeats two ids, and
  // the fourth has a negative amount, a record without an event and a negative id; neither changes
  // the sum.
  const std::pair<const char*, int64_t> steps[] = {
      {R"({"event":"shoot","amount":1000,"id":0}, {"event":"win","amount":5000,"id":2})", 50'004'000},
      {R"({"event":"shoot","amount":1000,"id":0}, {"event":"shoot","amount":300,"id":1})", 50'003'700},
      {R"({"event":"shoot","amount":300,"id":1}, {"event":"win","amount":5000,"id":2})", 50'003'700},
      {R"({"event":"shoot","amount":-9,"id":3}, {"bet":1000,"id":3}, {"event":"win","amount":9,"id":-1})",
       50'003'700}};
  for (auto [records, coins] : steps) {
    Server().Ask(player, "PUT game_sessions/" + session + "/confirm",
                 Json::Object({{"confirm_infos", fmt::format("[{}]", records)}}));
    EXPECT_EQ(CoinsOnServer(), coins) << records;
  }
}

TEST_F(FishingInTheApp, AWinThatMakesBoxesPutsOneSignOverTheSeat) {
  GoFishing();
  Await(Play(
      R"({"type": "sync_blast_machine_config", "blast_machine_threshold": 50100000, "blast_after_coin": 50060000})"));
  // A win that takes the balance to 50'100'000 sets it back to 50'060'000, hence the score of
  // 50'060. After both wins one sign hangs over the seat, not two.
  for (int win = 0; win < 2; ++win) {
    Put("turtle");
    Force(1);
    Shoot();
    Pass(0.3);
  }
  EXPECT_EQ(Seat().Score(), 50'060);
  EXPECT_EQ(std::ranges::count(Seat().GetObject().Children(), "BoxSign", &Object::Name), 1);
}

TEST_F(FishingInTheApp, OpenedWithoutAnEntryItLeadsBack) {
  SignIn();
  // Loads the scene directly, without entering through the server. A window says so, and its
  // button leads back to the lobby with no confirm sent.
  Play(R"({"type": "load_scene", "scene": "fishing"})").Forget();
  ASSERT_TRUE(Comes("DialogWindow"));
  ASSERT_TRUE(Goes("Transition"));
  Pass(2);
  Tap("Buttons/Ok");
  BeInLobby();
  EXPECT_THAT(Confirmed(), testing::IsEmpty());
  TakeErrors();
}

}  // namespace

}  // namespace tidewheel::fishing
