/*
 * Drives a slot title set in a shared room, where players sit down, win votes with their spins and
 * drop them on the cells of two groups' boards until a full grid starts a bonus. The tests act on
 * three sides: they tap and drag like a player, play events as if the channel had brought them,
 * and let others act on the simulated server. Most of the care goes to order: messages that come
 * late, during a bonus, after a broken line or after the player has left. The fixture's helpers
 * build on one another, from going in and sitting down to a won vote and a full grid.
 */
#include <ranges>

#include "account/current_user_info.h"
#include "server/room/room.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/titles/bunting_square/room_view.h"
#include "slots/titles/bunting_square/slot_game.h"
#include "slots/titles/bunting_square/vote_slot.h"
#include "slots/titles/common/room/collected_item_list.h"
#include "tests/slots/titles/common/left_behind.h"
#include "tests/slots/titles/common/title.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::bunting_square {
namespace {

using namespace testing;

// Three reels show a vote, and the collect event hands over as many.
constexpr const char* threeVotes = R"({"win":0,"bet_standard":10000,"collect":{"item_amount":3},"events":[
    {"type":"spin","lines":[],"win":0,"result":[["ace","king","jack"],["queen","clock","vote"],
     ["vote","ace","king"],["jack","vote","ace"],["ace","horn","jack"]]},
    {"type":"collect","item_amount":3},{"type":"bet_finish"}]})";
// The middle of the bakers' grid is still free, and the bonus leaves it for the end.
constexpr const char* lastCell = R"({"do":"server","on":"votes","zone":50111,"group":"bakers","free":[4],
    "rounds":[{"ratio":1.5,"infos":[{"col":0},{"col":2}]},{"ratio":2,"infos":[{"row":0},{"row":2}]},
              {"ratio":2.5}]})";

// At a bet of 1,000, in a room whose guests don't vote.
class VotingTest : public legacy::SampleTitleTest {
 protected:
  // The guests' rest is set on the server before the visit, so none of them can vote in between.
  // The answer in first is the one that the first bet gets.
  void GoIn(std::string_view first = "") {
    SignIn();
    Do(R"({"do":"server","shared":"votes/50111","set":{"rest_until":99999999999}})");
    Visit("bunting_square", first);
    Game().SetOriginBet(1000);
  }
  // The chooser is there only while a group is still to be chosen, so this also works for sitting
  // down again. A failed ASSERT leaves just this helper, as in the others, and the test goes on.
  void SitDown() {
    if (Find("Chooser")) Tap("Join");
    ASSERT_TRUE(Comes("Sit/Button"));
    Tap("Sit/Button");
    ASSERT_TRUE(Until([&] { return CanSpin(); }));
    Pass(1);
  }
  // Waits for the votes without a "?", since one that is still loading can't be cast. Each reads
  // "1K" for the bet of 1,000.
  void WinThreeVotes() {
    GoIn(threeVotes);
    SitDown();
    Bet();
    ASSERT_TRUE(BetEnds());
    ASSERT_TRUE(Until([&] { return Votes() == "1K 1K 1K "; })) << Votes();
  }
  // The server has to hold the prepared grid before the vote is dropped, because that vote fills
  // the last cell and sets off the bonus.
  void FillTheGrid() {
    WinThreeVotes();
    Do(lastCell);
    DragVoteTo("Board_bakers/Cell4");
  }
  void DragVoteTo(std::string_view cell) {
    Pass(0.2);
    // The cell's place is asked for at the time of the drag. The drop then lands 40 and 25 inside
    // its corner, not on the edge.
    const Json rect =
        Do(fmt::format(R"({{"do":"tree","under":{{"path":"{}"}}}})", cell))["objects"][0]["rect"];
    Do(fmt::format(R"({{"do":"drag","on":{{"path":"All/Vote"}},"to":[{},{}]}})", rect[0].Real() + 40,
                   rect[1].Real() + 25));
    Pass(0.5);
  }
  void VoteWithAll() {
    auto& game = Get<VotingGameDataSource>();
    // A vote needs the id from the server before it can be cast. With no votes at all this holds
    // at once.
    ASSERT_TRUE(Until([&] {
      return std::ranges::all_of(game.Items().Current(), [](const VoteData& each) { return each.IsReady(); });
    }));
    for (const VoteData& vote : game.Items().Current()) {
      // Looked up again for each vote, since the one before may have taken the cell. When none is
      // free the vote is kept.
      const auto free = std::ranges::find_if(game.VoteSlots().Current(),
                                             [](const VoteSlotData& each) { return each.IsAvailable(); });
      if (free != game.VoteSlots().Current().end()) game.Vote(vote, *free);
      Pass(0.5);
    }
  }
  // One that is loading has a "?".
  std::string Votes() {
    std::string text;
    for (auto* vote : Find("Votes/All")->GetAllInChildren<slots::CollectedItemView>())
      text +=
          vote->GetObject().FindChild("Bet")->Get<Text>()->GetText() + (vote->Item().IsReady() ? " " : "? ");
    return text;
  }
  bool IsInBonus() { return Get<VotingGameDataSource>().IsRendering().Current(); }
  float YOf(std::string_view object) { return Find(object)->AnchoredPosition().y; }
  // What the server has booked, to be held against Coins(), which the player sees.
  int64_t ServersCoins() { return ServerKeeps()["balance"]["coin"].Integer(); }
};

TEST_F(VotingTest, ReelsAndBarComeWhenThePlayerSitsOnTheBenchOfHisGroup) {
  GoIn();
  EXPECT_FALSE(Find("Sit/Button") || Find("LeaveSeat"));
  // How far the bar has to move out of sight depends on how the phone is held, so it is turned and
  // turned back. The machine stays at -720 either way.
  for (auto [way, away] : {std::pair("lying", -230), {"standing", -400}, {"lying", -230}}) {
    Do(fmt::format(R"({{"do":"phone","set":"screen","to":"{}"}})", way));
    Pass(1);
    EXPECT_EQ(YOf("Bars/Bottom"), away);
    EXPECT_EQ(YOf("Lift/Machine"), -720);
  }
  // The second button joins the sailors, so seats are offered on their bench and none on the
  // bakers'.
  Tap(R"({"path":"Join","index":1})");
  ASSERT_TRUE(Goes("Chooser") && Comes("Bench_sailors/Seat3/Sit/Button"));
  EXPECT_FALSE(Find("Bench_bakers/Seat0/Sit/Button") || CanSpin());

  Tap("Bench_sailors/Seat3/Sit/Button");
  ASSERT_TRUE(Until([&] { return CanSpin(); }));
  Pass(1);
  EXPECT_EQ(YOf("Bars/Bottom"), 0);
  EXPECT_EQ(YOf("Lift/Machine"), -98);
  EXPECT_TRUE(Find("Bench_sailors/Seat3/Figure") && Find("LeaveSeat"));
  EXPECT_FALSE(Find("Sit/Button"));

  Tap("LeaveSeat");
  ASSERT_TRUE(Until([&] { return !CanSpin(); }));
  Pass(1);
  EXPECT_EQ(YOf("Lift/Machine"), -720);
  EXPECT_TRUE(Find("Bench_sailors/Seat3/Sit/Button"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(VotingTest, HisNewPictureIsSeenOnHisSeatWhereverHeHasChosenIt) {
  auto choose = [this](const char* avatar) {
    Await(Get<account::CurrentUserInfo>().UpdateProfile({{"avatar", avatar}}));
    Pass(1);
  };
  // Reads the user info behind the picture on the seat, so no image has to be compared.
  auto seen = [this] {
    return Find("Seat0/Owner")->Get<account::UserProfileEntrance>()->UuidInfo().Current()->avatar;
  };
  GoIn();
  SitDown();
  choose("3");
  EXPECT_EQ(seen(), "3");
  // The second picture is chosen outside the room, where no seat is there to hear of it. Coming
  // back has to fetch it.
  Get<shell::GameLeaveManager>().Leave();
  ASSERT_TRUE(Comes("TopBar"));
  Pass(2);
  choose("4");
  Enter("bunting_square");
  SitDown();
  EXPECT_EQ(seen(), "4");
}

TEST_F(VotingTest, VotesAreConfirmedAndFillOneCellEach) {
  WinThreeVotes();
  EXPECT_THAT(Calls("confirm"), Contains(AllOf(HasSubstr("collect"), HasSubstr("1000"))));
  DragVoteTo("Board_sailors/Cell0");
  EXPECT_EQ(TextOf("Board_sailors/Cell0/Vote/Bet"), "1K");
  EXPECT_TRUE(Find("Board_sailors/Cell0/Vote/Mine"));
  EXPECT_FALSE(Find("Welcome"));
  EXPECT_EQ(Votes(), "1K 1K ");

  // The cell is taken now, so the vote goes back to the bar and no second call is made.
  DragVoteTo("Board_sailors/Cell0");
  EXPECT_EQ(Votes(), "1K 1K ");
  EXPECT_THAT(Calls("perform"), Contains(HasSubstr("vote_slot_id")).Times(1));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(VotingTest, VotesGetReadyOnceAfterTheLineBrokeBeforeTheirIdsCame) {
  GoIn(threeVotes);
  SitDown();
  // The server does its work, but the answer is held for 8 s and then cut off. That leaves time to
  // see the votes loading and to break the line.
  Do(R"({"do":"server","on":"confirm","delay":8,"cut":"after"})");
  Bet();
  ASSERT_TRUE(Until([&] { return Votes() == "1K? 1K? 1K? "; })) << Votes();
  Server().BreakCable();
  ASSERT_TRUE(Until([&] { return Votes() == "1K 1K 1K "; })) << Votes();
  // Long enough for a repeated confirm to show itself as extra votes.
  Pass(30);
  EXPECT_EQ(Votes(), "1K 1K 1K ");
}

TEST_F(VotingTest, AFullGridBringsTheBonusAndItsAwardIsPaidOnce) {
  FillTheGrid();
  ASSERT_TRUE(Until([&] { return IsInBonus(); }));
  const double began = Time::Now();
  EXPECT_FALSE(CanSpin());

  ASSERT_TRUE(Comes("BestLuck", 40));
  // Columns 0 and 2 and rows 0 and 2 take everything but the middle. With three cells to a row,
  // row 1 and column 1 make 1 × 3 + 1 = 4.
  for (int cell : std::views::iota(0, 9))
    EXPECT_EQ(Find(fmt::format("Large{}/Taken", cell)) != nullptr, cell != 4) << cell;
  Pass(2.7);
  // The last round has the ratio 2.5, so a vote of 1,000 brings 2,500.
  EXPECT_TRUE(Shows("2,500") && Shows("1,000 ×2.5"));
  ASSERT_TRUE(Until([&] { return !IsInBonus(); }));
  EXPECT_THAT(Time::Now() - began, AllOf(Ge(27.9), Le(31.5)));
  EXPECT_FALSE(Find("Bonus/Panel"));
  EXPECT_TRUE(CanSpin());

  ASSERT_TRUE(Comes("AwardWindow"));
  // Read before the tap, so that the difference is the award alone. The server must agree, or the
  // coins would merely be shown.
  const int64_t coins = Coins();
  Tap("Collect");
  ASSERT_TRUE(Goes("AwardWindow"));
  Pass(3);
  EXPECT_EQ(Coins(), coins + 2500);
  EXPECT_EQ(ServersCoins(), Coins());
  EXPECT_FALSE(Find("Board_bakers/Cell4/Vote"));
  DragVoteTo("Board_bakers/Cell4");  // the cells are new
  EXPECT_TRUE(Find("Board_bakers/Cell4/Vote/Mine"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(VotingTest, WhoDoesNotLookAtHisAwardHasItWhenTheWindowCloses) {
  FillTheGrid();
  // The bonus runs first, hence the long wait. Nobody taps here: the window has to close by itself
  // and still pay.
  ASSERT_TRUE(Comes("AwardWindow", 60));
  const int64_t coins = Coins();
  ASSERT_TRUE(Goes("AwardWindow", 20));
  Pass(3);
  EXPECT_EQ(Coins(), coins + 2500);
  EXPECT_EQ(ServersCoins(), Coins());
}

TEST_F(VotingTest, AnAwardThatWasNotReceivedIsThereOnceAfterALeaveOrARestart) {
  for (bool isKilled : {false, true}) {
    SCOPED_TRACE(isKilled);
    // The second round must not find anything of the first, or its award could be counted there.
    ForgetAll();
    FillTheGrid();
    const int64_t before = ServersCoins();
    ASSERT_TRUE(Comes("Bars/Row_R"));
    // In one round he leaves the game properly, in the other the app is started again in the
    // middle of it. Signing in afterwards must give 2,500 in both, not 5,000.
    if (!isKilled) {
      Get<shell::GameLeaveManager>().Leave();
      ASSERT_TRUE(Goes("Lift/Machine") && Comes("TopBar"));
      Pass(5);
      EXPECT_EQ(Coins(), before + 2500);
      EXPECT_THAT(TakeErrors(), IsEmpty());
    }
    SignIn();
    EXPECT_EQ(Coins(), before + 2500);
  }
}

TEST_F(VotingTest, ABonusOfAnotherServerPlaysWhatItCanAndLeavesNothing) {
  GoIn();
  SitDown();
  struct {
    const char* rounds;
    // Null stands for a case in which no error is looked for.
    const char* error;
  } const cases[] = {
      {R"([{"ratio":2,"infos":[{"col":7},{"row":1}]},{"ratio":3}])", "no column 7"},
      // All ends are taken, and taken again; then no cell is left.
      {R"([{"ratio":2,"infos":[{"col":0},{"col":1},{"col":2},{"row":0},{"row":1},{"row":2}]},
           {"ratio":2,"infos":[{"col":1}]},{"ratio":3}])",
       "no vote is left"},
      {"[]", nullptr},
  };
  for (const auto& each : cases) {
    // The event is over as soon as the bonus has begun, not when it ends. That is why IsInBonus
    // still holds on the next line.
    Await(Play(
        fmt::format(R"({{"type":"voting_game_bonus","win_group":"sailors","rounds":{}}})", each.rounds)));
    EXPECT_TRUE(IsInBonus());
    ASSERT_TRUE(Until([&] { return !IsInBonus(); }));
    EXPECT_FALSE(Find("Bonus/Panel"));
    if (each.error) EXPECT_THAT(TakeErrors(), Contains(HasSubstr(each.error)));
  }
  EXPECT_TRUE(CanSpin());
}

// What happens in the room has to wait for the bonus, but who leaves is gone at once, and stays so.
TEST_F(VotingTest, ANeighbourWhoSitsDownAndLeavesDuringTheBonusIsGoneAfterwards) {
  GoIn();
  SitDown();
  // Returns a copy of the seats as they are now, so it is called afresh for each check.
  auto seats = [this] { return Get<VotingRoomDataSource>().Seats().Current(); };
  Await(Play(R"({"type":"voting_game_bonus","win_group":"sailors","rounds":[]})"));
  auto sit = [&](const char* who, size_t seat) {
    return fmt::format(R"({{"type":"take_seat","user_uuid":"{}","seat_id":"{}"}})", who, seats()[seat].id);
  };
  // Three events in one go: u224 sits down, u225 sits down and leaves again. Both seats wait for
  // the end of the bonus, and by then u225's must have been dropped.
  Await(Play(sit("u224", 5) + "," + sit("u225", 6) + R"(,{"type":"leave","user_uuid":"u225"})"));
  EXPECT_EQ(seats()[5].user_uuid, "");
  ASSERT_TRUE(Until([&] { return !IsInBonus(); }));
  EXPECT_EQ(seats()[5].user_uuid, "u224");
  EXPECT_EQ(seats()[6].user_uuid, "");

  // This time u224 already sits there, and his leaving shows while the bonus is still running.
  Await(Play(
      R"({"type":"voting_game_bonus","win_group":"sailors","rounds":[]},{"type":"leave","user_uuid":"u224"})"));
  EXPECT_TRUE(IsInBonus());
  EXPECT_EQ(seats()[5].user_uuid, "");
}

TEST_F(VotingTest, AVoteIsHisUnlessItIsSomebodyElses) {
  GoIn();
  // Vote a names nobody and b names the player, so both are his. Vote c belongs to u224 and must
  // not get into his bar.
  Await(Play(fmt::format(R"({{"type":"sync_voting_game","vote_slots":[],"votes":[{{"id":"a","bet":1000}},
                             {{"id":"b","bet":1000,"user_uuid":"{}"}},{{"id":"c","bet":1000,"user_uuid":"u224"}}]}})",
                         Get<account::CurrentUserInfo>().UuId())));
  EXPECT_THAT(Get<VotingGameDataSource>().Items().Current(),
              ElementsAre(testing::Field(&VoteData::id, "a"), testing::Field(&VoteData::id, "b")));
}

// The messages on the channel overtake his answers, or are late themselves.
TEST_F(VotingTest, ASeatIsWhoseTheServerSays) {
  GoIn();
  Tap("Join");
  ASSERT_TRUE(Comes("Sit/Button"));
  auto first = [this] { return Get<VotingRoomDataSource>().Seats().Current()[0]; };
  // Sits another player down on the server itself. He gets up first, because the second call may
  // find him still on a seat.
  auto sit = [&](server::PlayerId who) {
    Server().Act(who, [&](server::Casino& casino) {
      server::Room room(casino, 50111);
      room.Enter();
      room.LeaveSeat();
      // The last two digits of an id are the seat's number: 5011103 gives 3.
      room.TakeSeat(std::stoi(first().id) % 100);
    });
  };
  // The lag is for the news of 224 sitting down. It arrives after the player has taken the seat
  // himself, and must not put the guest back on it.
  Server().SetLag(2000);
  sit(224);
  Server().SetLag(0);
  Get<VotingRoomDataSource>().TakeSeat(first());  // the guest makes way
  Pass(3);
  EXPECT_EQ(first().user_uuid, Get<account::CurrentUserInfo>().UuId());

  // The count shows when the server has the request to leave. Before that the seat isn't free, and
  // 224 couldn't take it.
  const size_t calls = Server().Received("perform").size();
  // Now the answer is late, so the news of 224 comes first. The answer to the leave must not empty
  // his seat afterwards.
  Server().Add({.on = "perform", .late = 1});
  Get<VotingRoomDataSource>().LeaveSeat();
  ASSERT_TRUE(Until([&] { return Server().Received("perform").size() > calls; }));
  sit(224);
  Pass(3);
  EXPECT_EQ(first().user_uuid, "u224");
}

TEST_F(VotingTest, AGroupThatIsChosenDuringTheBonusStaysSo) {
  GoIn();
  // The sync names no group and has to wait for the end of the bonus. When it is applied then, the
  // choice made in between must survive.
  Await(Play(R"({"type":"voting_game_bonus","win_group":"sailors","rounds":[]},
                {"type":"sync_voting_room","seats":[]})"));
  Await(Get<VotingRoomDataSource>().ChooseGroup("bakers"));
  ASSERT_TRUE(Until([&] { return !IsInBonus(); }));
  EXPECT_EQ(Get<VotingRoomDataSource>().Group().Current(), "bakers");
}

TEST_F(VotingTest, TheNextBonusWaitsUntilTheWinnersHaveBeenRead) {
  GoIn();
  const char* two = R"({"type":"voting_game_bonus_result","result":[]},
                       {"type":"voting_game_bonus","win_group":"sailors","rounds":[]})";
  // Closed by hand, the window lets the bonus start within a second. Left alone, it goes by itself
  // some time after the 10 s already passed.
  for (bool isClosed : {true, false}) {
    Await(Play(two));
    ASSERT_TRUE(Comes("AwardWindow"));
    Pass(10);
    EXPECT_FALSE(IsInBonus());
    if (isClosed) Tap("AwardWindow/Panel/Close");
    ASSERT_TRUE(Until([&] { return IsInBonus(); }, isClosed ? 1 : 6));
    EXPECT_FALSE(Find("AwardWindow"));
    ASSERT_TRUE(Until([&] { return !IsInBonus(); }));
  }
}

TEST_F(VotingTest, WhatTheServerHasNotNamedTakesNobodyAndNoVote) {
  GoIn();
  Await(Play(
      R"({"type":"sync_voting_room","group":"bakers","seats":[]},{"type":"sync_voting_game","vote_slots":[]})"));
  Pass(0.2);
  EXPECT_FALSE(Find("Sit/Button"));
  // The same empty vote is welcome on a cell that has data, as the next test shows, so it is the
  // missing cell that refuses it.
  EXPECT_FALSE(Find("Board_bakers/Cell0")->Get<VoteSlot>()->CanReceiveDrop({}));
}

// A vote is held over a free cell, and let go when that is no longer free, or no longer there.
TEST_F(VotingTest, ACellThatIsGoneUnderAVoteTakesNone) {
  GoIn();
  auto& cell = *Find("Board_bakers/Cell0")->Get<VoteSlot>();
  // Copied, because the cell's data is replaced below and the last sync needs the same id.
  const std::string id = cell.Data()->id;
  // First somebody else's vote takes the cell, then a sync removes it altogether.
  for (const std::string& change :
       {fmt::format(R"({{"type":"vote","user_uuid":"u224","vote_id":"v","vote_slot":{{"id":"{}",
                          "group":"bakers","col":0,"row":0,"user_uuid":"u224","bet":1000}}}})",
                    id),
        std::string(R"({"type":"sync_voting_game","vote_slots":[]})")}) {
    ASSERT_TRUE(cell.CanReceiveDrop({}));
    Await(Play(change));
    EXPECT_FALSE(Find("Board_bakers/Cell0/Welcome"));
    cell.Drop({.id = "mine"});
    // Brings the free cell back under its old id, so that the next change starts from the same
    // state.
    Await(Play(fmt::format(R"({{"type":"sync_voting_game","vote_slots":[
                                {{"id":"{}","group":"bakers","col":0,"row":0}}]}})",
                           id)));
  }
  EXPECT_THAT(Calls("perform"), Not(Contains(HasSubstr("vote_slot_id"))));
}

// More rounds than the bar has values leave it full.
TEST_F(VotingTest, TheBarFillsWithTheRounds) {
  GoIn();
  auto& bar = *Find("Machine/Rounds")->Get<VotingSlotGameRoundIndicator>();
  const Image& fill = *Find("Rounds/Fill")->Get<Image>();
  // Three rounds fill 0.75, so four fill the bar. The first Render reaches 1, and the two after it
  // must not go beyond.
  bar.Set(3);
  EXPECT_EQ(fill.GetFillAmount(), 0.75f);
  EXPECT_TRUE(Find("Path/Head"));
  for (int round = 0; round < 3; ++round) {
    bar.Render(1);
    Pass(0.6);
    EXPECT_EQ(fill.GetFillAmount(), 1);
    EXPECT_FALSE(Find("Path/Head"));
  }
  bar.Reset();
  EXPECT_EQ(fill.GetFillAmount(), 0);
}

TEST_F(VotingTest, TheHousesPlayersVoteAndLeaveASeatFreeInEachGroup) {
  // GoIn isn't used here, as it would put the guests to rest.
  Visit("bunting_square");
  int most = 0;
  // At most 400 looks, 5 s apart, which is 2,000 s on the app's clock. It stops early when the
  // bonus begins.
  for (int look = 0; look < 400 && !IsInBonus(); ++look) {
    Pass(5);
    std::map<std::string, int> free;
    int taken = 0;
    // A group gets its entry in the map with its first free seat, so two entries mean that neither
    // bench is full.
    for (const SeatData& seat : Get<VotingRoomDataSource>().Seats().Current())
      (seat.IsAvailable() ? free[seat.group] : taken) += 1;
    ASSERT_EQ(free.size(), 2);
    most = std::max(most, taken);
  }
  EXPECT_GE(most, 3);
  ASSERT_TRUE(Comes("AwardWindow", 120));
  Tap("Collect");
  ASSERT_TRUE(Goes("AwardWindow"));
  // He has cast no vote and won nothing, so closing the window must not ask the server to pay.
  EXPECT_THAT(Calls("perform"), Not(Contains(HasSubstr("commit_pending_win"))));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

// After 30 s without a line a player is out. The sync lets him in again, and his seat is free.
TEST_F(VotingTest, WhoHasBeenAwayForLongCanSitDownAgain) {
  GoIn();
  SitDown();
  // Takes him out on the server alone, while his own app still shows him sitting.
  Server().Act(Me(), [](server::Casino& casino) { server::Room(casino, 50111).Leave(); });
  Tap("LeaveSeat");
  ASSERT_TRUE(Comes("Sit/Button"));
  SitDown();
}

// The server may hear only then what he has asked before.
TEST_F(VotingTest, WhoHasLeftIsNotTakenInAgain) {
  GoIn();
  const size_t calls = Server().Received("perform").size();
  // The sync is held back for 2 s, so the server handles it after he has left. The wait of 3 s
  // below covers that.
  Server().Add({.on = "perform", .delay = 2});
  Play(R"({"type":"need_sync"})").Forget();
  // The request has to be on its way before he leaves, or there would be nothing to overtake.
  ASSERT_TRUE(Until([&] { return Server().Received("perform").size() > calls; }));
  Get<shell::GameLeaveManager>().Leave();
  ASSERT_TRUE(Comes("TopBar"));
  Pass(3);
  Server().Act(Me(),
               [](server::Casino& casino) { EXPECT_FALSE(server::Room(casino, 50111).Has(casino.player)); });
}

TEST_F(VotingTest, WhoHasLeftWithoutHearingOfItIsLedOut) {
  GoIn();
  SitDown();
  // The server carries out what it is asked, but six answers in a row are lost, so his app can't
  // know that he is out.
  Server().Add({.on = "perform", .times = 6, .cut = server::Cut::after});
  Get<shell::GameLeaveManager>().Leave();
  Press("Buttons/Ok");  // he stays
  ASSERT_TRUE(Until([this] { return Shows(core::Localized("Widgets/server_timeout")); }));
  Press("Buttons/Ok");
  EXPECT_TRUE(Comes("TopBar"));
}

// He votes with all that he wins. The full run is TITLE_VISITS=20 TITLE_RESULTS=300.
TEST_F(VotingTest, VisitsLeaveNothingBehind) {
  const int visits = Repeats("TITLE_VISITS", 4), results = Repeats("TITLE_RESULTS", 12);
  legacy::LeftBehind left;
  SignIn();
  for (int visit = 0; visit < visits; ++visit) {
    Enter("bunting_square");
    Game().SetOriginBet(1000);
    SitDown();
    // The speeds take turns over the visits: 2, 1, 0 and again 2.
    Get<slots::ISlotsGame>().SetFastMode(slots::FastMode(2 - visit % 3));
    // Shares the bets out among the visits, rounded up: 12 over 4 visits are 3 each, 300 over 20
    // are 15.
    for (int bet = 0; bet * visits < results; ++bet) {
      // Also waits out a bonus that his own votes may have started.
      ASSERT_TRUE(Until([&] { return CanSpin(); }));
      Bet();
      ASSERT_TRUE(BetEnds());
      VoteWithAll();
    }
    if (Find("AwardWindow")) Tap("Collect");
    ASSERT_TRUE(Goes("AwardWindow"));
    Tap("Leave");
    ASSERT_TRUE(Comes("TopBar") && Goes("Transition"));
    Pass(6);
    // The ticker may still be running after the leave, and its objects would be counted as left
    // over.
    ASSERT_TRUE(Goes("Ticker/Strip", 300));
    ASSERT_THAT(TakeErrors(), IsEmpty());
    // Counting starts with the second visit, so what the first one loads for good doesn't look
    // like growth.
    if (visit) left.Note(Counts());
  }
  left.ExpectNothing();
}

TEST_F(SpoiledAnswersTest, OfTheVotingRoom) {
  // Wraps a request into a whole visit. The request is copied into the inner function, which runs
  // after act has returned, and it waits for the seats so that the room's first answer has come.
  const auto act = [this](auto ask) {
    return [this, ask] {
      Enter("bunting_square");
      ASSERT_TRUE(Until([&] { return !Get<VotingRoomDataSource>().Seats().Current().empty(); }));
      ask(Get<VotingRoomDataSource>(), Get<VotingGameDataSource>());
    };
  };
  // The three requests share one path, so each is told apart by what its call holds.
  TryEach({{.path = "perform", .holding = "perform=choose_group", .act = act([](auto& room, auto&) {
                                                                    room.ChooseGroup("bakers").Forget();
                                                                  })},
           {.path = "perform", .holding = "perform=take_seat", .act = act([](auto& room, auto&) {
                                                                 room.TakeSeat({.id = "5011103"});
                                                               })},
           {.path = "perform",
            .holding = "perform=vote",
            .act = act([](auto&, auto& game) { game.Vote({.id = "v"}, game.VoteSlots().Current()[0]); })}});
}

}  // namespace
}  // namespace tidewheel::bunting_square
