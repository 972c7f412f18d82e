/*
 * Plays a room title against the test server: bets win keys, keys are dragged onto chests, and
 * filling the last free chest brings a bonus of several rounds whose award is then paid. Most
 * tests climb the same ladder of helpers, which has to be kept in order: the player and the room
 * are prepared, he sits down, bets, waits for his keys and drags one. Won keys appear at once as
 * loading and become ready when their ids arrive. Payment is checked on both sides, in the balance
 * that the game shows and in the one that the server keeps.
 */
#include <cmath>
#include <ranges>

#include "account/money/current_user_balance.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/titles/common/room/collected_item_list.h"
#include "slots/titles/coral_party/slots_controller.h"
#include "tests/slots/titles/common/title.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::coral_party {
namespace {

using namespace testing;

// Five reels of three symbols, without a line or a win, so a script built on it adds nothing to
// the balance by the spin itself.
constexpr const char* plainSpin = R"({"type":"spin","lines":[],"win":0,"result":[["ace","king","jack"],
    ["queen","turtle","queen"],["key","ace","king"],["jack","king","ace"],["ace","key","jack"]]})";
// Leaves chest 4 as the only free one and fixes the boosts. A key of 2,000,000 in chest 4
// therefore wins 2,000,000 × 3 = 6,000,000, the sum that the tests below look for.
constexpr const char* lastChest = R"({"do":"server","on":"chests","zone":21,"free":[4],"rounds":
    [[{"index":4,"boost":3},{"index":5,"boost":2}],[{"index":7,"boost":2}],[{"index":0,"boost":2}]]})";

// A whole bet for the list of first deals: the spin, then the two keys, then the finish.
std::string TwoKeys() {
  return fmt::format(R"({{"win":0,"bet_standard":10000,"collect":{{"item_amount":2}},"events":[{},
      {{"type":"collect","item_amount":2}},{{"type":"bet_finish"}}]}})",
                     plainSpin);
}

// A rich player in a room whose guests take no chests, at a bet of 2,000,000.
class UnderseaTest : public legacy::SampleTitleTest {
 protected:
  // The balance, the level and the resting guests are written on the server before Visit, which
  // signs in again and so enters with them. The bet is raised last because Visit sets its own of
  // 20,000.
  void Dive(std::string_view first = "") {
    SignIn();
    Do(R"({"do":"server","kept":"player","set":{"balance":{"coin":900000000,"gem":0,"chip":0},
        "level":{"level":28,"exp":0}}})");
    Do(R"({"do":"server","shared":"chests/21","set":{"rest_until":99999999999}})");
    Visit("coral_party", first);
    Game().SetOriginBet(2'000'000);
    ASSERT_TRUE(Comes("Diver"));
  }
  // Returns only when the game knows his seat, because the click alone doesn't mean that he sits
  // yet.
  void SitDown() {
    Object* seat = Find("Sit/Button");
    ASSERT_TRUE(seat);
    seat->Get<Button>()->Clicked().Raise();
    ASSERT_TRUE(Until([&] { return Get<slots::CurrentPlayerController>().Myself.Current()->CurrentSeat(); }));
  }
  // The keys get their ids some time after the bet has ended, hence the second wait. A failed
  // ASSERT leaves only this helper, and the calling test runs on.
  void WinTwoKeys() {
    Dive(TwoKeys());
    EXPECT_TRUE(Find("NoKeys"));
    SitDown();
    ASSERT_TRUE(Until([&] { return CanSpin(); }));
    Bet();
    ASSERT_TRUE(BetEnds());
    ASSERT_TRUE(Until([&] { return Keys() == "2M 2M "; })) << Keys();
  }
  // The rounds have to be scripted before the drag, since taking chest 4 is what sets off the
  // bonus.
  void TakeLastChest() {
    WinTwoKeys();
    Do(lastChest);
    DragKeyTo(4);
  }
  // Asks where the chest is on the screen just before the drag and lets go a little inside its
  // corner: a chest at 300, 200 gets the key at 340, 260. The key is counted from 0 along the row.
  void DragKeyTo(int chest, int key = 0) {
    Pass(0.2);
    const Json rect =
        Do(fmt::format(R"({{"do":"tree","under":{{"path":"Chest{}"}}}})", chest))["objects"][0]["rect"];
    Do(fmt::format(R"({{"do":"drag","on":{{"path":"All/Key","index":{}}},"to":[{},{}]}})", key,
                   rect[0].Real() + 40, rect[1].Real() + 60));
    Pass(0.5);
  }
  // One that is loading has a "?".
  std::string Keys() {
    // One ready and one loading key give "2M 2M? ". The space after the last key is part of the
    // text, so expected values need it too.
    std::string text;
    for (auto* key : Find("Keys/All")->GetAllInChildren<slots::CollectedItemView>()) {
      Object& view = key->GetObject();
      text +=
          view.FindChild("Bet")->Get<Text>()->GetText() + (view.FindChild("Ready")->IsActive() ? " " : "? ");
    }
    return text;
  }
  bool IsInBonus() { return Get<slots::IBonusStatus>().IsRendering().Current(); }
  // The tests find -80 here when he sits and can spin, and -560 while he stands or the bonus
  // plays.
  float ReelsY() { return Find("Lift/Machine")->AnchoredPosition().y; }
  int64_t ServersCoins() { return ServerKeeps()["balance"]["coin"].Integer(); }
};

TEST_F(UnderseaTest, KeysAreConfirmedAndOpenOneChestEach) {
  WinTwoKeys();
  EXPECT_FALSE(Find("NoKeys"));
  EXPECT_THAT(Calls("confirm"), Contains(AllOf(HasSubstr("collect"), HasSubstr("2000000"))));
  DragKeyTo(4);
  EXPECT_EQ(TextOf("Chest4/Bet"), "2M");
  EXPECT_TRUE(Find("Chest4/Mine") && Find("Chest4/Open/Owner"));
  EXPECT_FALSE(Find("Chest4/Welcome"));
  EXPECT_EQ(Keys(), "2M ");

  // The chest is his already, so a second key dropped on it stays in the row and no second call
  // goes out.
  DragKeyTo(4);
  EXPECT_EQ(Keys(), "2M ");
  EXPECT_THAT(Calls("perform"), Contains(HasSubstr("take_box")).Times(1));

  // The same call again acts once.
  const server::Call first = Server().Received("perform").back();
  Await(Get<net::GameSyncService>().PerformAsync(
      {.name = "take_box",
       .parameters = {{"box_id", first.Field("box_id")}, {"key_id", first.Field("key_id")}},
       .isBusy = true}));
  // The reference is held across the sync to show that the key's object is kept and not built
  // anew.
  const Ref<Object> key = Find("All/Key");  // which he may be dragging
  Await(Play(R"({"type":"need_sync"})"));
  Pass(1);
  EXPECT_TRUE(key && Keys() == "2M ");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(UnderseaTest, KeysAreThereOnceWhateverComesBetweenThemAndTheirIds) {
  Dive();
  const std::string uuid = Get<account::CurrentUserInfo>().UuId();
  const std::string keys = fmt::format(
      R"([{{"id":"a","bet":2000000,"user_uuid":"{0}"}},{{"id":"b","bet":2000000,"user_uuid":"{0}"}}])", uuid);
  // One letter for each event: c wins two keys that have no ids yet, a brings the ids, e syncs an
  // empty room, s syncs a room that holds both keys.
  const std::map<char, std::string> events{
      {'c', R"({"type":"collect","item_amount":2})"},
      {'a', fmt::format(R"({{"type":"add_keys","user_uuid":"{}","instance_id":{},"keys":{}}})", uuid,
                        Game().SpinResult().Id(), keys)},
      {'e', R"({"type":"sync_box_game","boxes":[],"keys":[]})"},
      {'s', fmt::format(R"({{"type":"sync_box_game","boxes":[],"keys":{}}})", keys)}};
  for (std::string order : {"ca", "ac", "cea", "csa", "sca", "asc", "aec", "c"}) {
    // The leading e clears the keys of the order before. In "ca" two loading keys get their ids;
    // in "ac" the ids come first and the late win mustn't add two more. With "c" alone no id ever
    // comes, so both keep their "?".
    for (char step : "e" + order) Await(Play(events.at(step)));
    Pass(0.1);
    EXPECT_EQ(Keys(), order == "c" ? "2M? 2M? " : "2M 2M ") << order;
  }
}

TEST_F(UnderseaTest, AChestTakesAKeyOnlyForTheBoxThatItHasNow) {
  WinTwoKeys();
  // Each sync states the whole room: the boxes given and a single key with the id "k", in place of
  // the two that were won.
  auto sync = [&](std::string_view boxes) {
    Await(Play(fmt::format(
        R"({{"type":"sync_box_game","boxes":[{}],"keys":[{{"id":"k","bet":5,"user_uuid":"{}"}}]}})", boxes,
        Get<account::CurrentUserInfo>().UuId())));
  };
  sync(R"({"index":4,"id":"old"},{"index":99,"id":"lost"})");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no chest for box 99")));
  // Chest 3 is on the screen but the sync gave it no box, so nothing may be sent.
  DragKeyTo(3);
  EXPECT_THAT(Calls("perform"), Not(Contains(HasSubstr("take_box"))));
  // Chest 4 gets another box under the same index. The drag has to name the new id and not the one
  // that the chest was first given.
  sync(R"({"index":4,"id":"new"})");
  DragKeyTo(4);
  EXPECT_THAT(Calls("perform"), Contains(HasSubstr(R"("box_id":"new")")));
}

// Six keys fit; the row begins to scroll with the seventh.
TEST_F(UnderseaTest, AFingerAlongTheRowReachesTheLastKey) {
  Dive();
  const Json keys = Json::Array();
  // The ids equal the positions, so the last call tells which key was really dragged.
  for (int key = 0; key < 9; ++key)
    keys.Append(Json::Object(
        {{"id", std::to_string(key)}, {"bet", 1000}, {"user_uuid", Get<account::CurrentUserInfo>().UuId()}}));
  Await(Play(
      Json::Object(
          {{"type", "sync_box_game"}, {"boxes", Json::Parse(R"([{"index":4,"id":"box"}])")}, {"keys", keys}})
          .Write()));
  Pass(0.2);
  const Json row = Do(R"({"do":"tree","under":{"path":"KeyChain/Keys"}})")["objects"][0]["rect"];
  // Pulls the sixth key sideways, 100 to the left of the row. That has to scroll the row to its
  // end and not carry the key off, hence no take_box below.
  Do(fmt::format(R"({{"do":"drag","on":{{"path":"All/Key","index":5}},"to":[{},{}]}})", row[0].Real() - 100,
                 row[1].Real() + 20));
  Pass(1);
  const auto& area = *Find("KeyChain/Keys")->Get<ScrollArea>();
  EXPECT_EQ(area.Fraction(), 1);
  EXPECT_THAT(Calls("perform"), Not(Contains(HasSubstr("take_box"))));
  // The ninth key is dragged where the scrolling has left it.
  DragKeyTo(4, 8);
  EXPECT_THAT(Calls("perform"), Contains(AllOf(HasSubstr("take_box"), HasSubstr(R"("key_id":"8")"))));
}

TEST_F(UnderseaTest, TheLastChestBringsTheBonusAndItsAwardIsPaidOnce) {
  TakeLastChest();
  ASSERT_TRUE(Until([&] { return IsInBonus(); }));
  const double began = Time::Now();
  int flashes = 0;
  bool wasLit = false;
  ASSERT_TRUE(Until([&] {
    const bool isLit = Find("Lights/Green");
    // Only a change from dark to lit counts, so a light that is seen lit at several looks in a row
    // is one flash.
    flashes += isLit && !wasLit;
    wasLit = isLit;
    return TextOf("Chest4/Bet") == "2M ×3";
  }));
  EXPECT_EQ(flashes, 40 + 1);  // and where it stays
  EXPECT_EQ(ReelsY(), -560);
  // The label that is highest on the screen is the one at the top of the disk, where the boost of
  // chest 4 has to stop.
  const auto labels = Find("Disk")->GetAllInChildren<Text>();
  EXPECT_EQ(
      std::ranges::max(labels, {}, [](Text* each) { return each->GetObject().Position().y; })->GetText(),
      "×3");

  ASSERT_TRUE(Comes("BestLuck", 90));
  EXPECT_TRUE(Shows("2,000,000 ×3") && Shows("6,000,000"));
  ASSERT_TRUE(Until([&] { return !IsInBonus(); }));
  EXPECT_NEAR(Time::Now() - began, 90, 4);
  // After the bonus the reels need about two more seconds before he can spin.
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return CanSpin(); }); }), 2, 0.1);
  EXPECT_FALSE(Find("Chest4/Open") || Find("Chest4/Mine") || Find("BestLuck"));

  ASSERT_TRUE(Comes("AwardWindow"));
  const int64_t before = Coins();
  // The server acts on the call but its answer is lost, so it has paid while the game has only
  // seen a failure.
  Do(R"({"do":"server","on":"perform","cut":"after"})");
  Tap("Collect");
  ASSERT_TRUE(Comes("Ok"));
  Pass(1);
  Tap("Ok");
  Pass(1);
  EXPECT_EQ(ServersCoins(), before + 6'000'000);
  EXPECT_EQ(Coins(), before + 6'000'000) << "the game has asked what he has";
  // The award is gone from the server by now. The second press has to close the window without
  // paying the 6,000,000 again.
  Tap("Collect");
  ASSERT_TRUE(Goes("AwardWindow"));
  Pass(3);
  EXPECT_EQ(Coins(), before + 6'000'000);
  EXPECT_EQ(ServersCoins(), Coins());

  DragKeyTo(4);  // the boxes are new
  EXPECT_TRUE(Find("Chest4/Mine"));
}

TEST_F(UnderseaTest, KeysGetReadyOnceAfterTheLinesBrokeBeforeTheirIdsCame) {
  // With "before" the call is lost before the server has acted on it, with "after" only the answer
  // is lost. Both have to end with the same keys.
  for (const char* cut : {"before", "after"}) {
    SCOPED_TRACE(cut);
    Dive(TwoKeys());
    SitDown();
    ASSERT_TRUE(Until([&] { return CanSpin(); }));
    // Keys that he holds already are counted in, since the second round may begin with those of
    // the first.
    const std::string expected = Keys() + "2M 2M ";
    // The delay of 8 seconds leaves time to see the loading keys and to break the connection while
    // the confirmation is still under way.
    Do(fmt::format(R"({{"do":"server","on":"confirm","delay":8,"cut":"{}"}})", cut));
    Bet();
    ASSERT_TRUE(Until([&] { return Keys().ends_with("2M? 2M? "); })) << Keys();
    Server().BreakCable();
    ASSERT_TRUE(Until([&] { return Keys() == expected; })) << Keys();
    // A repeated call that arrives late would show here as extra keys.
    Pass(30);
    EXPECT_EQ(Keys(), expected);
  }
}

TEST_F(UnderseaTest, TheLightLeavesOutTheChestsOfEarlierRoundsAndStopsBeforeItsPick) {
  TakeLastChest();
  // Gives the index of the chest nearest to the light among the twelve, measured in the plane of
  // the screen.
  auto chestUnder = [&](Object& light) {
    return std::ranges::min(std::views::iota(0, 12), {}, [&](int index) {
      const Vector3 way = Find(fmt::format("Chest{}", index))->Position() - light.Position();
      return std::hypot(way.x, way.y);
    });
  };
  // The lap is the order in which a light passes the chests, the moves are its steps before the
  // pick. Yellow leaves out 4 and 5 and makes 35 moves on a lap of ten: the last is at 34 % 10 =
  // 4, which is chest 6, just before its pick 7. Purple stays with chest 0, which is seen once as
  // a move and once as the pick.
  const struct {
    const char* light;
    std::vector<int> lap;
    size_t moves;
    int pick;
  } rounds[] = {{"Lights/Green", {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}, 40, 4},
                {"Lights/Yellow", {0, 1, 2, 3, 6, 7, 8, 9, 10, 11}, 35, 7},
                {"Lights/Purple", {0}, 1, 0}};
  for (const auto& round : rounds) {
    std::vector<int> seen, expected;
    bool wasLit = false;
    ASSERT_TRUE(Comes(round.light));
    ASSERT_TRUE(Until([&] {
      Object* light = Find(round.light);
      // The light goes dark between two chests, so each stop is noted once, when it lights up.
      if (light && !wasLit) seen.push_back(chestUnder(*light));
      wasLit = light;
      return Find("Bonus/Shade");
    }));
    for (size_t move = 0; move < round.moves; ++move) expected.push_back(round.lap[move % round.lap.size()]);
    expected.push_back(round.pick);
    EXPECT_EQ(seen, expected) << round.light;
  }
}

TEST_F(UnderseaTest, WhoLeavesDuringTheBonusIsPaidAndTheShowEndsQuietly) {
  TakeLastChest();
  const int64_t before = Coins();
  ASSERT_TRUE(Comes("Bonus/Shade"));
  Pass(6);  // the wheel turns
  // He goes before any award window has come, so the payment can't depend on Collect being
  // pressed.
  Get<shell::GameLeaveManager>().Leave();
  ASSERT_TRUE(Goes("Lift/Machine"));
  Pass(10);
  EXPECT_EQ(Coins(), before + 6'000'000);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(UnderseaTest, AnAwardThatWasNotReceivedIsThereAfterARestart) {
  TakeLastChest();
  // The chest is taken but the bonus has hardly begun. The new sign-in stands for the restart and
  // has to bring the award without the show.
  const int64_t before = ServersCoins();
  SignIn();
  EXPECT_EQ(Coins(), before + 6'000'000);
}

TEST_F(UnderseaTest, WhoClosesTheAwardsHasHisToo) {
  TakeLastChest();
  const int64_t before = Coins();
  ASSERT_TRUE(Comes("AwardWindow", 120));
  Press("AwardWindow/Panel/Close");
  ASSERT_TRUE(Goes("AwardWindow"));
  Pass(3);
  EXPECT_EQ(Coins(), before + 6'000'000);
  EXPECT_EQ(ServersCoins(), Coins());
}

TEST_F(UnderseaTest, TheAwardsStayUntilHisIsPaidOrGivenUp) {
  Dive();
  const std::string uuid = Get<account::CurrentUserInfo>().UuId();
  const char* close = "AwardWindow/Panel/Close";
  // Stores an award of 500 under this id on the server and then plays a result that points to it.
  // The order matters because the window pays by that id.
  auto show = [&](int id) {
    Do(fmt::format(
        R"({{"do":"server","kept":"room_awards","set":{{"{}":{{"bet_type":"coin","amount":500}}}}}})", id));
    Await(Play(fmt::format(R"({{"type":"room_bonus_result","pending_win_ids":{{"{0}":"{1}"}},
        "result":[{{"user_uuid":"{0}","total_win":500,"bets":[]}}]}})",
                           uuid, id)));
    ASSERT_TRUE(Comes("AwardWindow"));
  };
  // Lets the payment fail with this status, puts the message away and checks that the window has
  // stayed.
  auto fail = [&](int status) {
    Answer("perform", "", status);
    Press(close);
    Press("Buttons/Ok");
    Pass(1);
    EXPECT_TRUE(Find("AwardWindow"));
  };
  int64_t coins = Coins();
  // The status serves as the id too, which keeps the two awards apart. After a single failure the
  // next close pays.
  for (int status : {503, 404}) {
    show(status);
    fail(status);
    Press(close);
    ASSERT_TRUE(Goes("AwardWindow"));
    Pass(1);
    // The expected balance is raised inside the check, which evaluates its arguments once.
    EXPECT_EQ(Coins(), coins += 500) << status;
  }
  show(1);
  // Two failures for the same award, so that the next close warns him instead of trying quietly.
  for (int status : {503, 404}) fail(status);
  // Cancel goes back to the window, which the next round checks first; Ok gives the prize up, and
  // the balance stays as it was.
  for (const char* answer : {"Buttons/Cancel", "Buttons/Ok"}) {
    EXPECT_TRUE(Find("AwardWindow"));
    Press(close);
    EXPECT_TRUE(Comes(
        R"({"text":"Your prize of 500 may not have been paid out yet. If you close this now, you may lose it."})"));
    Press(answer);
  }
  EXPECT_TRUE(Goes("AwardWindow"));
  EXPECT_EQ(Coins(), coins);

  // On auto spin, nobody closes them.
  for (int id : {2, 3, 4}) show(id);
  Pass(1);
  // Each new award pays the one before it: of the three, 2 and 3 are paid by now and 4 still
  // waits, which makes 2 × 500.
  EXPECT_EQ(Coins(), coins + 2 * 500);
  Press(close);
  EXPECT_TRUE(Goes("AwardWindow"));
}

TEST_F(UnderseaTest, ThePlayerSeesHisOwnAwardBehindMuchBetterOnes) {
  Dive();
  std::string awards;
  // Six players with 9,000 come before his 7,000. Nothing scrolls the list before the tap, so his
  // row has to be in reach when the window opens.
  for (int i = 0; i < 6; ++i) awards += R"({"user_uuid":"u7","total_win":9000,"bets":[]},)";
  Await(Play(fmt::format(
      R"({{"type":"room_bonus_result","result":[{}{{"user_uuid":"{}","total_win":7000,"bets":[]}}]}})",
      awards, Get<account::CurrentUserInfo>().UuId())));
  ASSERT_TRUE(Comes("AwardWindow"));
  Pass(1);
  TapText("7K");
}

TEST_F(UnderseaTest, ABonusPlaysWhatItCanAndTheNextWaitsForIt) {
  Dive();
  SitDown();
  // Chest 99 doesn't exist and "x" is no index, but chest 0 can still be played. Nobody has put a
  // key there, so it shows a bet of 0 with its boost of 7.
  const char* broken = R"({"type":"bonus_result","rounds":[[{"index":99,"boost":2},{"index":0,"boost":7}],
      [{"index":"x"}]],"boosts":[[1,7]]})";
  // Both are started without waiting. The second has to stay running as long as the first plays.
  const Task<> first = Play(broken), second = Play(R"({"type":"bonus_result"})");
  ASSERT_TRUE(Until([&] { return TextOf("Chest0/Bet") == "0 ×7"; }));
  EXPECT_TRUE(second.IsRunning());
  Await(first);
  // Even a bonus without rounds takes about ten seconds, counted from the end of the first.
  EXPECT_NEAR(SecondsOf([&] { return Until([&] { return !second.IsRunning(); }); }), 10, 0.3);
  EXPECT_TRUE(Until([&] { return CanSpin(); }, 2.2));
  EXPECT_FALSE(Find("Bonus/Shade") || Find("Lights/Green"));
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("chest 99")));
}

TEST_F(UnderseaTest, FreeSpinsWaitUntilThePlayerSitsAgain) {
  // One bet of two results: the first wins a free spin, the second plays it and finishes the bet.
  Dive(fmt::format(R"({{"run":[
      {{"win":0,"bet_standard":10000,"game":{{"freespins":1}},"events":[{0},{{"type":"freespin_begin"}}]}},
      {{"win":0,"bet_standard":10000,"game":{{"freespins":0,"free_played":1}},
       "events":[{0},{{"type":"freespin_end"}},{{"type":"bet_finish"}}]}}]}})",
                   plainSpin));
  EXPECT_FALSE(CanSpin());
  SitDown();
  ASSERT_TRUE(Until([&] { return CanSpin(); }));
  EXPECT_EQ(ReelsY(), -80);
  Bet();
  // He gets up while the first result is still playing, so the free spin is due with nobody in the
  // seat.
  Tap("LeaveSeat");
  ASSERT_TRUE(Until([&] { return Shows("10"); }));
  const int64_t trigger = Game().SpinResult().Id();
  Pass(15);
  EXPECT_EQ(ReelsY(), -560);
  EXPECT_FALSE(CanSpin() || Find("Sea/Night"));

  SitDown();
  ASSERT_TRUE(Comes("Sea/Night"));
  // The result is still the one that won the free spin, which shows that nothing was played while
  // he stood.
  EXPECT_EQ(Game().SpinResult().Id(), trigger);
  ASSERT_TRUE(BetEnds());
  EXPECT_EQ(Game().SpinResult().FreePlayed(), 1);
  EXPECT_TRUE(Find("Sea/Water") && CanSpin());

  Server().BreakCable();
  EXPECT_TRUE(Until([&] { return !CanSpin(); }));
  EXPECT_TRUE(Until([&] { return CanSpin(); }));
}

TEST_F(UnderseaTest, AChestMayBeTakenBeforeHisFirstSyncIsAnswered) {
  SignIn();
  // The answer to his first sync is held back for 10 seconds, so the chest is taken while the game
  // still waits for it.
  Server().Add({.on = "perform", .late = 10});
  Enter("coral_party");
  Pass(1);
  Do(lastChest);
  Pass(1);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(UnderseaTest, TheHousesPlayersFillTheChestsAndRestAfterTheBonus) {
  Visit("coral_party");
  // Dive isn't used here, so the house's players don't rest. They get up to 300 × 5 = 1500 seconds
  // to fill the chests.
  for (int look = 0; look < 300 && !IsInBonus(); ++look) Pass(5);
  ASSERT_TRUE(Comes("AwardWindow", 120));
  Tap("Collect");
  ASSERT_TRUE(Goes("AwardWindow"));
  EXPECT_FALSE(Find("Open/Owner"));
  // He had no key in a chest, so his Collect has nothing to ask the server for.
  EXPECT_THAT(Calls("perform"), Not(Contains(HasSubstr("commit_pending_win"))));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(SpoiledAnswersTest, OfTakingAChest) {
  Try({.path = "perform", .holding = "perform=take_box", .act = [this] {
         Enter("coral_party");
         // The list is empty until a sync has come, and the first box is taken from it below.
         ASSERT_TRUE(Until([&] { return !Get<KeyBoxGameManager>().Boxes().Current().empty(); }));
         Get<KeyBoxGameManager>().Unlock({.bet = 1, .user_uuid = {}, .id = "k"},
                                         Get<KeyBoxGameManager>().Boxes().Current()[0]);
       }});
}

TEST_F(SpoiledAnswersTest, OfReceivingARoomsAward) {
  Try({.path = "perform",
       .holding = "perform=commit_pending_win",
       .act =
           [this] {
             Enter("coral_party");
             // The award has to be stored before the result names its id "a", because Collect
             // sends that id to the server.
             Do(R"({"do":"server","kept":"room_awards","set":{"a":{"bet_type":"coin","amount":500}}})");
             Await(Play(fmt::format(R"({{"type":"room_bonus_result","pending_win_ids":{{"{}":"a"}}}})",
                                    Get<account::CurrentUserInfo>().UuId())));
             ASSERT_TRUE(Comes("Collect"));
             Pass(0.5);
             Tap("Collect");
           },
       .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::coral_party
