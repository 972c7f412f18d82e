#include "core/time/server_time.h"
#include "server/baccarat/rules.h"
#include "server/room/room.h"
#include "table/roads/roads.h"
#include "tests/spoiled_answers.h"
#include "tests/table/table.h"

namespace tidewheel::table {
namespace {

using testing::IsEmpty;

TEST_F(TableTest, ABetIsPlacedWonAndPlacedAgain) {
  SitDown(R"("betting_seconds": 15)");
  Do(R"({"do": "server", "on": "baccarat", "shoe": [22, 131, 53, 93]})");
  std::vector<std::string> tray;
  for (Text* value : Find("Tray/Row")->GetAllInChildren<Text>()) tray.push_back(value->GetText());
  EXPECT_THAT(tray, testing::ElementsAre("100", "1K", "5K"));
  EXPECT_FALSE(Find("Areas/Banker")->Get<Button>()->IsInteractable());

  PickChip(0);
  Tap("Areas/Banker");
  ASSERT_TRUE(Until([&] { return Chips() == 900; }, 2));
  EXPECT_EQ(TextOf("Banker/Totals/Mine"), "100");

  ASSERT_TRUE(Until([&] { return Find("Areas/Banker")->LocalScale().x > 1.1f; }));
  EXPECT_EQ(TextOf("PlayerHand/Sign/Points") + TextOf("BankerHand/Sign/Points"), "79");
  EXPECT_FALSE(Find("Areas/Banker")->Get<Button>()->IsInteractable());
  ASSERT_TRUE(Comes(R"({"text": "+195"})"));
  EXPECT_EQ(Chips(), 1095);
  EXPECT_EQ(Get<RoadData>().WinData().Current(), std::vector{BaccaratWinType::BankerWin});

  Pass(4.5);
  Tap("Tray/ReBet");
  Pass(0.2);
  Tap("Tray/Double");
  Pass(0.2);
  EXPECT_EQ(TextOf("Banker/Totals/Mine"), "200");
  EXPECT_THAT(TakeErrors(), IsEmpty());

  // What he can't pay for isn't placed, and a sync brings the rest back as it was.
  PickChip(1);
  Tap("Areas/Tie");
  Pass(0.5);
  Hear(
      R"({"type": "sync_baccarat_game"}, {"type": "sync_balance_values", "chip": 1}, {"type": "need_sync"})");
  Pass(0.5);
  EXPECT_EQ(TextOf("Banker/Totals/Mine"), "200");
  EXPECT_EQ(All<Chip>().size(), 2);
  EXPECT_EQ(Chips(), 895);
}

TEST_F(TableTest, WhatCannotBeBetIsToldWhy) {
  SitDown();
  EXPECT_TRUE(Shows("Choose a chip"));
  PickChip(0);
  EXPECT_FALSE(Shows("Choose a chip"));
  for (auto [key, words] :
       {std::pair("ReBet", "You have no bet to repeat yet."), {"Double", "You have no bet to double yet."}}) {
    Tap("Tray/" + std::string(key));
    EXPECT_TRUE(Until([&] { return Shows(words); }, 2)) << words;
    Pass(0.5);
    Tap("Buttons/Ok");
    ASSERT_TRUE(Goes("DialogWindow", 2));
  }
  PickChip(2);
  struct {
    int chips, boxes;
    const char* words;
  } cases[] = {{4000, 10, "You need more chips for this bet."},
               {4000, 11, "Out of chips"},
               {99, 0, "You are out of chips. The table gives you new ones tomorrow."}};
  Server().Script(Json::Parse(
      fmt::format(R"({{"kept": "baccarat", "set": {{"given_on": {}}}}})", Now() / server::secondsOfDay)));
  for (const auto& c : cases) {
    Server().Script(Json::Parse(fmt::format(
        R"({{"kept": "player", "set": {{"balance": {{"chip": {}, "box": {}}}}}}})", c.chips, c.boxes)));
    Tap("Areas/Tie");
    EXPECT_TRUE(Until([&] { return Shows(c.words); }, 2)) << c.words;
    Pass(0.5);
    Tap("Buttons/Ok");
    Pass(0.5);
    if (Find("BoxChipWindow")) Tap("BoxChipWindow/Panel/Close");
    Pass(0.5);
  }

  // It is tomorrow, and he has never left the table.
  Server().SetTime(Server().Clock() + static_cast<double>(server::secondsOfDay));
  PickChip(0);
  Tap("Areas/Tie");
  EXPECT_TRUE(Until([&] { return Chips() == 99 + 1000 - 100; }, 2)) << Chips();
}

// On a slow channel nothing moves, and he taps again.
TEST_F(TableTest, BetsAreRepeatedOrDoubledOnceUntilThatIsAnswered) {
  SitDown();
  PickChip(0);
  Tap("Areas/Tie");
  ASSERT_TRUE(Until([&] { return Chips() == 900; }, 2));
  auto asked = [this] { return Server().Received("packed_bet").size(); };
  Server().SetLag(60'000);
  Tap("Tray/Double");
  ASSERT_TRUE(Until([&] { return asked() == 1; }));
  Server().SetLag(0);
  BreakLine();  // the answer is lost, and the table is told anew
  ASSERT_TRUE(Until([&] { return TextOf("Tie/Totals/Mine") == "200"; }, 20));
  Tap("Tray/Double");
  EXPECT_TRUE(Until([&] { return TextOf("Tie/Totals/Mine") == "400"; }, 1));

  // From now on the server refuses without a word.
  Server().Script(Json::Parse(R"({"shared": "baccarat/1701", "set": {"status": "closed"}})"));
  const std::string phase = R"({"type": "render_baccarat_match_status", "end_at": 0, "status": )";
  struct {
    std::string answer;
    double wait;
  } cases[] = {
      {fmt::format(R"({{"type": "render_packed_bets", "user_id": "{}", "seat_index": 0, "chips": 0}})", Me()),
       0.1},
      {phase + R"("dealing"}, )" + phase + R"("betting"})", 1},
      {"", 10},
      {BetOf(1, 100, "tie") + R"(, {"type": "sync_baccarat_game"})", 0.1}};  // of before
  for (const auto& c : cases) {
    const size_t before = asked();
    for (const char* button : {"Double", "ReBet", "Double"}) Tap(std::string("Tray/") + button);
    EXPECT_TRUE(Until([&] { return asked() > before; }, 1));
    Pass(0.1);
    EXPECT_EQ(asked(), before + 1) << c.answer;
    if (!c.answer.empty()) Hear(c.answer);
    Pass(c.wait);
  }
  Tap("Tray/Double");
  Pass(0.1);
  EXPECT_EQ(asked(), 2 + std::size(cases));
}

TEST_F(TableTest, WhoSitsOutRoundsCanStillRepeatHisLastBet) {
  SitDown(R"("betting_seconds": 5)");
  PickChip(0);
  Tap("Areas/Tie");
  for (size_t rounds : {1, 2, 3}) {
    ASSERT_TRUE(Until([&] { return Get<RoadData>().WinData().Current().size() == rounds; }));
    Pass(4.5);
  }
  Tap("Tray/ReBet");
  Pass(0.2);
  EXPECT_EQ(TextOf("Tie/Totals/Mine"), "100");
}

TEST_F(TableTest, WhoComesWithoutChipsIsGivenSomeOnceADay) {
  SitDown();
  struct {
    int64_t has, later, finds;
  } cases[] = {{99, 0, 99}, {99, server::secondsOfDay, 1099}, {100, server::secondsOfDay, 100}};
  for (const auto& c : cases) {
    Server().Script(
        Json::Parse(fmt::format(R"({{"kept": "player", "set": {{"balance": {{"chip": {}}}}}}})", c.has)));
    Server().SetTime(Server().Clock() + static_cast<double>(c.later));
    Pass(0.1);
    Server().Script(Json::Parse(R"({"kept": "wheel", "set": {"owed": []}})"));  // it isn't about that
    Tap("Leave");
    ASSERT_TRUE(Comes("BottomBar") && Goes("Transition"));
    Tap("Baccarat");
    ASSERT_TRUE(Comes("Seat0/Guest") && Goes("Transition"));
    EXPECT_TRUE(Until([&] { return Chips() == c.finds; }, 2)) << c.has << ", not " << Chips();
  }
}

TEST_F(TableTest, TheHousesPlayersGiveWayToARealOne) {
  SitDown();
  Tap("Leave");
  ASSERT_TRUE(Comes("BottomBar") && Goes("Transition"));
  for (int guest : {7, 8, 9, 42, 43})
    Server().Act(guest, [](server::Casino& casino) { server::Room(casino, 1701).Enter(); });
  Tap("Baccarat");
  EXPECT_TRUE(Comes("Seat0/Guest", 5));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TableTest, EachOfManyChipsCanBePicked) {
  SitDown();
  Hear(
      R"({"type": "sync_baccarat_bet_config", "max_bet": 9000, "bets": [1, 5, 10, 25, 50, 100, 500, 1000, 5000]})");
  Pass(0.2);
  for (int chip = 0; chip < 9; ++chip) {
    PickChip(chip);
    EXPECT_GT(Find(fmt::format(R"({{"path": "TrayChip", "index": {}}})", chip))->LocalScale().x, 1);
  }
}

TEST_F(TableTest, AfterABrokenLineTableAndBalanceAreTheServers) {
  SitDown(R"("betting_seconds": 5)");
  Do(R"({"do": "server", "on": "baccarat", "shoe": [22, 131, 53, 93]})");
  PickChip(0);
  Tap("Areas/Banker");
  ASSERT_TRUE(Until([&] { return All<Card>().size() == 1; }));
  Do(R"({"do": "server", "cable": "break"})");
  Server().Script(Json::Parse(R"({"kept": "player", "set": {"balance": {"chip": 500}}})"));
  ASSERT_TRUE(Until([&] { return Chips() != 900; }));
  Pass(1.1);
  const Json table = Server().Script(Json::Parse(R"({"shared": "baccarat/1701"})"))["shared"];
  EXPECT_EQ(All<Card>().size(), table["cards"].Size());
  EXPECT_EQ(All<Chip>().size(), table["chips"].Size());
  EXPECT_TRUE(Until([&] { return Chips() == 695 && All<Piece>().empty(); }));
}

TEST_F(TableTest, WhoComesBackFindsHisOwnChipsAndNobodyElses) {
  SitDown();
  Server().Script(Json::Parse(R"({"shared": "baccarat/1701", "set": {"chips": [
      {"player": 7, "seat": 0, "side": "tie", "value": 1000}]}})"));
  PickChip(0);
  Tap("Areas/Tie");
  ASSERT_TRUE(Until([&] { return Chips() == 900; }, 2));
  Hear(Settlement());  // he leaves in the middle of it
  Tap("Leave");
  ASSERT_TRUE(Comes("BottomBar"));
  Pass(2);
  Tap("Baccarat");
  ASSERT_TRUE(Comes("Seat0/Guest"));
  Pass(2);
  EXPECT_EQ(TextOf("Tie/Totals/All") + " " + TextOf("Tie/Totals/Mine"), "1100 100");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// A strict house doesn't tell him in the lobby what he has.
TEST_F(TableTest, WhatIsPaidBehindASettlementCountsForWhoLeavesDuringIt) {
  for (const char* isStrict : {"true", "false"}) {
    WriteContent("server/strict.json", isStrict);
    ForgetAll();
    SitDown();
    Pass(1);  // what comes sooner may have been told with the sync
    Server().Script(Json::Parse(R"({"kept": "player", "set": {"balance": {"chip": 1250}}})"));
    Hear(Settlement() + R"(, {"type": "change_balance", "chip": 250})");
    Pass(0.5);
    Tap("Leave");
    ASSERT_TRUE(Comes("BottomBar"));
    EXPECT_TRUE(Until([&] { return Chips() == 1250; }, 5)) << Chips();
    Pass(5);
    EXPECT_EQ(Chips(), 1250);
  }
}

TEST_F(TableTest, BetsThatOvertakeALateSyncComeWithIt) {
  SitDown();
  Tap("Leave");
  ASSERT_TRUE(Comes("BottomBar"));
  Pass(2);
  Do(R"({"do": "server", "on": "perform", "delay": 8})");
  Tap("Baccarat");
  ASSERT_TRUE(Comes("Table") && Goes("Transition"));
  Hear(BetOf(1, 100, "tie") +
       R"(, {"type": "render_packed_bets", "user_id": 7, "seat_index": 1,
            "bets": [{"side": "tie", "values": {"100": 1}}]})");
  EXPECT_THAT(All<Chip>(), IsEmpty());
  Server().Script(Json::Parse(R"({"shared": "baccarat/1701", "set": {"chips": [
      {"player": 7, "seat": 1, "side": "tie", "value": 100}, {"player": 7, "seat": 1, "side": "tie", "value": 100}]}})"));
  EXPECT_TRUE(Until([&] { return All<Chip>().size() == 2; }));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// Word of what a sync has brought already comes behind it. The chip that he has picked stays so.
TEST_F(TableTest, ABetOrAResultThatASyncHasOvertakenIsThereOnce) {
  SitDown();
  PickChip(0);
  for (size_t bets : {1, 2}) {
    Server().SetLag(2000);
    Tap("Areas/Tie");
    ASSERT_TRUE(Until([&] {
      return Server().Script(Json::Parse(R"({"shared": "baccarat/1701"})"))["shared"]["chips"].Size() == bets;
    }));
    Server().SetLag(0);
    Hear(R"({"type": "need_sync"})");
    Pass(5);
    EXPECT_EQ(TextOf("Tie/Totals/Mine"), std::to_string(100 * bets));
    EXPECT_EQ(Chips(), 1000 - 100 * bets);
  }
  Hear(R"({"type": "set_baccarat_road_data", "data": [1, 2]},
          {"type": "add_baccarat_road_data", "data": 2, "results": 2},
          {"type": "add_baccarat_road_data", "data": 1, "results": 3})");
  EXPECT_EQ(Get<RoadData>().WinData().Current().size(), 3);
}

TEST_F(TableTest, RoundsTakeTheirTimeAndLeaveNothingBehind) {
  SitDown();
  for (int guest : {7, 8, 9, 42})
    Server().Act(guest, [](server::Casino& casino) { server::Room(casino, 1701).Enter(); });
  ASSERT_TRUE(Comes("Seat4/Guest", 5));
  std::string afterThird;
  for (int round = 1; round <= Repeats("TABLE_ROUNDS", 5); ++round) {
    for (int seat = 0; seat < 5; ++seat) Hear(BetOf(seat, 100, "tie") + "," + BetOf(seat, 1000, "player"));
    const double begun = Time::Real();
    Await(Play(Round()));
    EXPECT_NEAR(Time::Real() - begun, 9.8, 0.2);
    EXPECT_EQ(All<Piece>().size(), 0);
    Pass(0.1);
    if (round == 3) afterThird = Counts();
  }
  EXPECT_EQ(Counts(), afterThird);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TableTest, ARoundBeginsWithoutTheCardsOfOneWhoseSettlementWasLost) {
  SitDown();
  auto old = [this] {
    for (int slot : {0, 1, 2}) Await(Play(Deal(30, "player", slot) + "," + Flip("player", slot)));
    Await(Play(BetOf(1, 100, "tie")));
    EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "9");
  };
  old();
  Hear(fmt::format(R"({{"type": "render_baccarat_match_status", "status": "betting", "end_at": {}}})",
                   Now() + 9));
  Pass(0.1);
  EXPECT_THAT(All<Piece>(), IsEmpty());
  old();
  Await(Play(Deal(20, "player", 0) + "," + Flip("player", 0)));
  EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "2");
}

TEST_F(TableTest, ABetBeyondHisChipsIsShownAndNotTaken) {
  SitDown();
  Hear(fmt::format(
      R"({{"type": "render_bet", "user_id": {}, "seat_index": 0, "bet": 5000, "bet_side": "tie"}})", Me()));
  EXPECT_TRUE(Comes(R"({"text": "Out of chips"})", 2));
  EXPECT_EQ(Chips(), 1000);
  EXPECT_EQ(TextOf("Tie/Totals/Mine"), "5000");
}

TEST_F(TableTest, AFlipWaitsForItsCardToLand) {
  SitDown();
  Hear(Deal(93, "player", 0));
  Pass(0.3);
  Hear(Flip("player", 0));
  Pass(0.5);
  EXPECT_FALSE(All<Card>().at(0)->IsFaceUp());
  Pass(0.3);
  EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "9");

  // A table that is cleared meanwhile takes both along.
  Hear(Deal(82, "player", 1));
  Hear(Flip("player", 1));
  Hear(R"({"type": "sync_baccarat_game"})");
  Pass(2);
  EXPECT_THAT(All<Card>(), IsEmpty());
  EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "");

  // Also when the pool hands out the very same card for that slot.
  Hear(Deal(71, "player", 0));
  Hear(Flip("player", 0));
  Hear(R"({"type": "sync_baccarat_game", "cards": [{"side": "player", "slot": 0, "card": 71},
                                                   {"side": "player", "slot": 1, "card": 82}]})");
  Pass(2);
  EXPECT_FALSE(All<Card>().at(0)->IsFaceUp());
}

TEST_F(TableTest, WhatASnapshotTellsAgainGoesOn) {
  SitDown();
  auto snapshot = [this](std::string_view bets, std::string_view cards) {
    Hear(fmt::format(R"({{"type": "sync_baccarat_game", "bets": [{}], "cards": [{}]}})", bets, cards));
  };
  auto places = [this] {
    std::vector<Vector3> places;
    for (Chip* chip : All<Chip>()) places.push_back(chip->GetObject().Position());
    return places;
  };
  Hear(BetOf(1, 100, "tie") + "," + BetOf(1, 100, "tie") + "," + BetOf(0, 100, "tie"));
  Hear(Deal(93, "player", 0) + "," + Flip("player", 0));
  Pass(0.3);
  const std::vector<Vector3> flying = places();
  snapshot(R"({"seat_index": 0, "bets": [{"side": "tie", "values": {"100": 1}}]},
              {"seat_index": 1, "bets": [{"side": "tie", "values": {"100": 2}}]})",
           R"({"side": "player", "slot": 0, "card": 93})");
  EXPECT_EQ(places(), flying);
  Pass(1);
  EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "9");

  // Chips stay where they lie also when there is another, or they are somebody else's.
  const std::vector<Vector3> lying = places();
  snapshot(R"({"seat_index": 0, "bets": [{"side": "tie", "values": {"100": 3}}]},
              {"seat_index": 2, "bets": [{"side": "tie", "values": {"1000": 1}}]})",
           R"({"side": "player", "slot": 0, "card": 93, "is_flipped": true})");
  ASSERT_EQ(All<Chip>().size(), 4);
  EXPECT_THAT(places(), testing::IsSupersetOf(lying));
  EXPECT_EQ(TextOf("Tie/Totals/All") + " " + TextOf("Tie/Totals/Mine"), "1300 300");
  EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "9");

  Hear(Settlement());
  Pass(1.5);
  snapshot("", "");
  EXPECT_EQ(All<BonusText>().size(), 1);
  Pass(3);
  EXPECT_THAT(All<Piece>(), IsEmpty());
  EXPECT_THAT(All<BonusText>(), IsEmpty());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TableTest, ASyncFromBeforeTheDealLeavesChipsWhereTheyLie) {
  SitDown(R"("betting_seconds": 5)");
  PickChip(0);
  Tap("Areas/Tie");
  Pass(1);
  const Vector3 place = All<Chip>().at(0)->GetObject().Position();
  Server().Add({.on = "perform", .late = 3});
  Hear(R"({"type": "need_sync"})");
  ASSERT_TRUE(Until([this] { return !All<Card>().empty(); }));
  ASSERT_TRUE(Until([this] { return All<Card>().empty(); }, 3));
  EXPECT_EQ(All<Chip>().at(0)->GetObject().Position(), place);
}

TEST_F(TableTest, ASnapshotEndsASettlement) {
  SitDown();
  for (double into : {0.4, 2.0, 3.3}) {
    Await(Play(BetOf(1, 100, "tie") + "," + Deal(93, "player", 0)));
    Hear(Settlement());
    Pass(into);
    Hear(R"({"type": "sync_baccarat_game",
             "bets": [{"seat_index": 2, "bets": [{"side": "banker", "values": {"100": 9}}]}],
             "cards": [{"side": "player", "slot": 0, "card": 93, "is_flipped": true}]})");
    for (double wait : {0.1, 5.0}) {
      Pass(wait);
      SCOPED_TRACE(fmt::format("{} s into it, {} s later", into, wait));
      EXPECT_EQ(All<Chip>().size(), 9);
      for (Chip* chip : All<Chip>()) EXPECT_EQ(chip->Look().GetAlpha(), 1);
      ASSERT_EQ(All<Card>().size(), 1);
      EXPECT_TRUE(All<Card>()[0]->IsFaceUp());
      EXPECT_EQ(TextOf("PlayerHand/Sign/Points"), "9");
      EXPECT_LT((All<Card>()[0]->GetObject().Position() - Find("PlayerHand/Slot0")->Position()).Length(),
                0.01);
      EXPECT_EQ(TextOf("Banker/Totals/All") + " " + TextOf("Banker/Totals/Mine"), "900 0");
      EXPECT_THAT(All<BonusText>(), IsEmpty());
    }
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TableTest, ASettlementTakesOnlyItsOwnWhateverTheChipValuesAreNow) {
  SitDown();
  Hear(BetOf(1, 100, "tie"));
  Hear(R"({"type": "sync_baccarat_bet_config", "max_bet": 9000, "bets": [1000]},
          {"type": "sync_baccarat_game", "bets": [{"seat_index": 0, "bets": [{"side": "tie", "values": {"100": 2}}]}]})");
  EXPECT_EQ(TextOf("Tie/Totals/All"), "200");
  const Task<> settlement = Play(Settlement());
  Pass(0.4);
  Hear(BetOf(1, 1000, "player") + "," + Deal(10, "banker", 0));
  Await(settlement);
  EXPECT_EQ(TextOf("Tie/Totals/All") + " " + TextOf("Player/Totals/All"), "0 1000");
  EXPECT_EQ(All<Piece>().size(), 2);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TableTest, EachPhaseCountsDownFromItsOwnEnd) {
  SitDown();
  struct {
    int left;
    const char *atOnce, *later;
  } cases[] = {{15, "15S", "12S"}, {2, "2S", "0S"}, {-3, "-3S", "-3S"}};
  auto begin = [this](int left) {
    Get<core::ServerTime>().Set(Now());  // its next second is a whole one away
    Hear(fmt::format(R"({{"type": "render_baccarat_match_status", "status": "dealing", "end_at": {}}})",
                     Now() + left));
  };
  for (const auto& c : cases) {
    begin(c.left);
    EXPECT_EQ(TextOf("Clock/Seconds"), c.atOnce);
    Pass(3.5);
    EXPECT_EQ(TextOf("Clock/Seconds"), c.later);
  }
  begin(15);
  Loop::Get().Frame(7);  // the phone has slept
  Pass(0.1);
  EXPECT_EQ(TextOf("Clock/Seconds"), "8S");
}

TEST_F(TableTest, AnOlderServersResultIsSpelledOutAndDealsNothing) {
  SitDown();
  std::string heard;
  for (const char* type : {"deal_card", "flip_card", "render_winning"}) {
    Get<net::EventHandleMethodMap>().Register(type, [&](const Json& event) {
      heard += event["side"].Text().substr(0, 1) + event["slot"].Text() +
               (event["card"].IsNone() ? event["win"].Text() : "=" + event["card"].Text()) + " ";
    });
  }
  Await(Play(
      R"({"type": "sync_baccarat_result", "player_hands": [10, 20], "banker_hands": [30, 40, 50], "winner": 1})"));
  EXPECT_EQ(heard, "p0=10 b0=30 p1=20 b1=40 p0 p1 b0 b1 b2=50 b2 1 ");
  EXPECT_THAT(All<Card>(), IsEmpty());
}

TEST(Roads, RunsGoDownAndThenToTheRight) {
  std::vector<BaccaratWinType> wins;
  for (char win : std::string("0222222220111111102")) wins.push_back(BaccaratWinType(win - '0'));
  std::string places;
  for (const RoadMark& mark : LayOutRuns(wins))
    places += fmt::format("{}{}{} ", mark.column, mark.row, mark.isTied ? "t" : "");
  EXPECT_EQ(places, "00 01 02 03 04 05 15 25t 10 11 12 13 14 24 34t 20 ");
}

TEST(BaccaratRules, ThirdCardsResultsAndPayouts) {
  struct {
    std::vector<int> shoe;  // all that is drawn
    int result;
    const char* side;
    int64_t paid;  // for 100
  } cases[] = {
      {{22, 131, 53, 93}, 2, "banker", 195},
      {{40, 10, 41, 20}, 11, "player_pair", 1200},  // 8 ends it at once
      {{60, 50, 100, 110, 10}, 0, "player", 100},   // he stands on 6, the banker draws on 5
      {{20, 30, 100, 110, 80}, 2, "player", 0},     // 3 stands against an 8
      {{10, 30, 100, 31, 60, 10}, 20, "tie", 900},  // 6 draws against a 6
      {{50, 40, 100, 110, 10}, 1, "player", 200},   // 4 stands against an ace
  };
  for (const auto& c : cases) {
    size_t drawn = 0;
    const int result = server::Coup::Deal([&] { return c.shoe.at(drawn++); }).Result();
    EXPECT_EQ(drawn, c.shoe.size());
    EXPECT_EQ(result, c.result);
    EXPECT_EQ(server::Payout(result, c.side, 100), c.paid) << c.side;
  }
}

TEST_F(TableTest, TheWayThereIsAskedForUntilItComes) {
  SitDown();
  Answer("baccarat/rooms", R"({"type": "render_baccarat_rooms", "rooms": 7})");
  Server().Script(Json::Parse(R"({"on": "baccarat/rooms", "answer": 503, "times": 2})"));
  Tap("Leave");
  ASSERT_TRUE(Comes("BottomBar") && Goes("Transition"));
  EXPECT_FALSE(Find("Baccarat")->Get<Button>()->IsInteractable());
  EXPECT_TRUE(Until([this] { return Find("Baccarat")->Get<Button>()->IsInteractable(); }, 11));
}

TEST_F(SpoiledAnswersTest, OfTheWayToTheTable) {
  Try({.path = "rooms/enter_baccarat", .act = [this] { Tap("Baccarat"); }, .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::table
