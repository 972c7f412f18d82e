/*
 * Tests tournaments from the list in the VIP lobby through details and sign-up to the prize, with
 * the game and the test server both running. Tell changes one match in the game through a message,
 * while Act and Ask work on the server alone, so a test can set the two apart. Purses of both
 * sides are compared, because the game takes the cost before it hears the answer and has to settle
 * it correctly when that is a refusal or gets lost. The last fixture runs the list and the sign-up
 * against spoiled answers.
 */
#include "core/time/server_time.h"
#include "core/utils.h"
#include "server/base/features.h"
#include "server/server.h"
#include "tests/spoiled_answers.h"
#include "tournaments/info_dialog.h"
#include "tournaments/sign_up_window.h"

namespace tidewheel::tournaments {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TournamentsTest : public WholeGameTest {
 protected:
  TournamentsTest() { afterPress = 1; }
  void SetUp() override { SignIn(); }

  void OpenList() {
    if (!Find("VipLobbyWindow")) Press("VipHall");
    Press(R"({"text":"Play your way to the top."})");
  }
  RecyclingList& List() { return *Find("Pane/Matches")->Get<RecyclingList>(); }
  std::string RowText(int row, const char* part) {
    return List().CellAt(row)->FindChild(part)->Get<Text>()->GetText();
  }
  // The rows' buttons share the name "Info", so this one is renamed for the press to find it
  // alone. The Ref keeps hold of it to give the name back afterwards. Scrolling comes first, as
  // the row has to have a cell.
  void OpenDetails(int row) {
    List().ScrollToCell(row);
    Pass(0.1);
    List().CellAt(row)->FindChild("Info")->SetName("ThisInfo");
    Ref<Object> info = Find("ThisInfo");
    Press("ThisInfo");
    info->SetName("Info");
  }
  bool CanJoin() { return Find("Content/Join")->Get<Button>()->IsInteractable(); }

  // Refers into the live list, so a test that wants to change a match or keep its present state
  // takes a copy.
  const TournamentGameInfo& Match(int row) { return Get<TournamentDataSource>().List().at(row); }
  void Tell(const TournamentGameInfo& match) {
    const Json matches = Json::Array({ToJson(match)});
    Await(Play(Json::Object({{"type", "update_matches_info"}, {"matches", matches}}).Write()));
  }

  // Tickets and coins.
  using Purse = std::pair<int64_t, int64_t>;
  Purse OfTheGame() {
    auto& user = Get<account::CurrentUser>();
    return {user.Inventory.GetAmount("ticket#0"), user.Balance.Coin().Current()};
  }
  // Reads the first item that the server keeps for him, which has to be the ticket.
  Purse OfTheServer() {
    const Json player = ServerKeeps();
    return {player["items"][size_t{0}]["amount"].Integer(), player["balance"]["coin"].Integer()};
  }
};

TEST_F(TournamentsTest, ARefusedSignUpGivesAllBackAndAnAcceptedOneIsChargedOnce) {
  OpenList();
  OpenDetails(0);
  Server().Add({.on = "register_match", .delay = 2, .answer = 422});
  Press("Content/Join");
  // The cost, 1 ticket and 1,000 coins, is taken from 3 and 1,000,000 at once, before the answer.
  // The refusal 2 seconds later gives both back.
  EXPECT_EQ(OfTheGame(), Purse(2, 999'000));
  EXPECT_FALSE(CanJoin());
  Pass(2);
  EXPECT_EQ(OfTheGame(), Purse(3, 1'000'000));
  ASSERT_TRUE(CanJoin());
  Press("Buttons/Ok");

  // Now the server accepts but its answer is lost. The game sends the same request again, and both
  // purses must show one charge.
  Server().Add({.on = "register_match", .cut = server::Cut::after});
  Press("Content/Join");
  ASSERT_TRUE(Comes(R"({"text":"You are in. Good luck!"})", 5));
  Pass(1);
  EXPECT_FALSE(Find("TournamentDetails"));
  EXPECT_THAT(Calls("register_match"),
              testing::AllOf(testing::SizeIs(2),
                             testing::Each(R"(POST tournaments/register_match {"match_id":"2"})")));
  EXPECT_EQ(OfTheGame(), Purse(2, 999'000));
  EXPECT_EQ(OfTheServer(), Purse(2, 999'000));

  Press("Buttons/Ok");
  EXPECT_EQ(RowText(0, "Players"), "73/100");
  OpenDetails(0);
  EXPECT_FALSE(CanJoin());
  EXPECT_EQ(TextOf("Join/Label"), "Signed up");
  EXPECT_THAT(TakeErrors(), testing::SizeIs(1)) << "the answer that was lost";

  Press("Match/Play");
  Press("LevelButton");
  EXPECT_TRUE(Comes("Spin"));
}

TEST_F(TournamentsTest, ASignUpThatHeNeverHeardOfIsChargedOnceWhenHeDoes) {
  OpenList();
  auto& tournaments = Get<TournamentDataSource>();
  // Loses the answer to the sign-up and also the lists from which the game could learn its
  // outcome. The call gives false, yet the game's purse must agree with the server's.
  auto signUpUnheard = [&](int row) {
    Server().Add({.on = "register_match", .cut = server::Cut::after});
    Server().Add({.on = "tournaments", .times = 20, .cut = server::Cut::before});
    EXPECT_FALSE(Await(tournaments.RequestSignUpAsync(Match(row))));
    EXPECT_EQ(OfTheGame(), OfTheServer());
  };
  signUpUnheard(0);
  Pass(1);
  EXPECT_EQ(OfTheGame(), Purse(2, 999'000));

  // He signs up again, after a balance that holds the cost.
  signUpUnheard(5);
  Pass(1);
  // This balance already has the second cost taken out: 1,000,000 less 2 x 1,000. The sign-up that
  // now succeeds must not take it again.
  Await(Play(R"({"type":"sync_balance","coin":998000})"));
  EXPECT_TRUE(Await(tournaments.RequestSignUpAsync(Match(5))));
  Pass(1);
  EXPECT_EQ(OfTheGame(), Purse(1, 998'000));
  EXPECT_EQ(OfTheServer(), Purse(1, 998'000));
}

TEST_F(TournamentsTest, AMatchThatIsNoLongerListedMayHaveHim) {
  OpenList();
  Server().Add({.on = "register_match", .cut = server::Cut::after});
  // The list no longer has the match, so it can't settle whether he is in. The call gives false,
  // he is told that it is unknown, and the purses still agree.
  Answer("tournaments", R"({"type":"render_matches_info","matches":[]})");
  EXPECT_FALSE(Await(Get<TournamentDataSource>().RequestSignUpAsync(Match(0))));
  EXPECT_TRUE(Comes(R"({"text":"We can't tell whether this went through. Please check your balance."})"));
  EXPECT_EQ(OfTheGame(), OfTheServer());
}

TEST_F(TournamentsTest, AListFromBeforeHisSignUpDoesNotUndoIt) {
  OpenList();
  // Copied before the sign-up, so the list built from it tells of a match that he hasn't joined.
  // That list is asked for first and arrives 2 seconds later.
  const TournamentGameInfo match = Match(0);
  const Json list =
      Json::Object({{"type", "render_matches_info"}, {"matches", Json::Array({ToJson(match)})}});
  Server().Add({.on = "tournaments",
                .delay = 2,
                .answer = 200,
                .body = Json::Object({{"events", Json::Array({list})}})});
  auto& tournaments = Get<TournamentDataSource>();
  tournaments.CompetitionData().GetDataReadyAsync().Forget();
  Pass(0.5);
  // With the answer lost, an old list that says he isn't in would be easy to believe. The sign-up
  // must still succeed and the purses agree.
  Server().Add({.on = "register_match", .cut = server::Cut::after});
  EXPECT_TRUE(Await(tournaments.RequestSignUpAsync(match)));
  EXPECT_EQ(OfTheGame(), OfTheServer());
}

TEST_F(TournamentsTest, WhoLacksSomethingPaysNothing) {
  OpenList();
  OpenDetails(0);
  TournamentGameInfo match = Match(0);
  // He has 1,000,000 coins and 3 tickets, so both are short. The ticket window comes first
  // although coins are listed first, and buying there leads on to the store.
  match.cost = {{"coin", 2'000'000}, {"ticket#0", 4}};
  Tell(match);
  Press("Content/Join");
  Press("TicketWindow/Panel/Content/Buy");
  EXPECT_FALSE(Find("TicketWindow"));
  Press("StoreWindow/Panel/Close");

  // One ticket is within his 3 and just the coins are missing, so no ticket window may come. No
  // request is sent in either case.
  match.cost = {{"ticket#0", 1}, {"coin", 2'000'000}};
  Tell(match);
  Press("Content/Join");
  EXPECT_FALSE(Find("TicketWindow"));
  EXPECT_EQ(OfTheGame(), Purse(3, 1'000'000));
  EXPECT_THAT(Calls("register_match"), IsEmpty());

  // A message without items; a match that costs coins alone can still be joined.
  Await(Play(R"({"type":"sync_inventory_data"})"));
  match.cost = {{"coin", 5}};
  EXPECT_TRUE(Await(Get<TournamentDataSource>().RequestSignUpAsync(match)));
}

TEST_F(TournamentsTest, OnlyTheMatchThatIsOverHasNoDetails) {
  OpenList();
  ASSERT_EQ(List().CellCount(), 12);
  // The last row is the match that is over: pressing its button opens nothing.
  OpenDetails(11);
  EXPECT_EQ(RowText(11, "Left"), "Over");
  EXPECT_FALSE(Find("TournamentDetails"));
  for (int row = 10; row >= 0; --row) {
    OpenDetails(row);
    // The details have to be those of the row that was pressed, also for rows that need scrolling
    // to.
    ASSERT_EQ(TextOf("Panel/Content/Match/Players"), RowText(row, "Players")) << row;
    Press("TournamentDetails/Panel/Close");
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(TournamentsTest, ARowCountsToTheStartThenToTheEnd) {
  // Comes before the list was loaded, and an update alone must not make a match out of nothing.
  Tell({.id = 2});
  EXPECT_THAT(Get<shell::ITournaments>().Matches(), IsEmpty());
  OpenList();
  auto& entrances = Get<shell::GameEntranceManager>();
  EXPECT_TRUE(entrances.GetGameTournamentPending("lucky_harbor"));

  TournamentGameInfo match = Match(0);
  // Starts in 2 seconds and runs for 4. The game's tournament is not pending before that start,
  // nor after the end.
  match.start_at = core::Utils::ServerTime().Now() + 2;
  match.end_at = match.start_at + 4;
  Tell(match);
  // An id that isn't in the list adds no row, so 12 remain.
  Tell({.id = 999});
  EXPECT_EQ(List().CellCount(), 12);
  EXPECT_FALSE(entrances.GetGameTournamentPending("lucky_harbor"));
  // The row counts down to the start, then begins again with the 4 seconds that the match lasts.
  for (const char* shown : {"Starts in 00:00:02", "Time left 00:00:04", "Time left Over"}) {
    EXPECT_TRUE(Until([&] { return RowText(0, "Until") + " " + RowText(0, "Left") == shown; }, 5)) << shown;
  }
  EXPECT_FALSE(List().CellAt(0)->FindChild("Info")->Get<Button>()->IsInteractable());
  EXPECT_FALSE(entrances.GetGameTournamentPending("lucky_harbor"));

  // A game that isn't known leaves the title empty.
  match.old_game_name = "unknown";
  Tell(match);
  EXPECT_EQ(RowText(0, "Title"), "");
}

TEST_F(TournamentsTest, WhenAMatchIsOverNobodyCanJoinAndItsCupGoes) {
  OpenList();
  TournamentGameInfo match = Match(0);
  match.game_name = "derby";
  // Under way for 2 seconds with 4 to go, so he can still join. Pass(5) then goes beyond the end
  // while the details stay open.
  match.start_at = core::Utils::ServerTime().Now() - 2;
  match.end_at = match.start_at + 6;
  Tell(match);
  OpenDetails(0);
  EXPECT_TRUE(Find("Competition") && CanJoin());
  Pass(5);
  EXPECT_FALSE(CanJoin());
  EXPECT_FALSE(Find("Competition"));
}

TEST_F(TournamentsTest, AMatchIsSoldToWhoCanPlayIt) {
  constexpr int64_t glowcap = 3;
  OpenList();
  TournamentGameInfo match = Match(1);
  ASSERT_EQ(match.game_name, "glowcap_grotto");
  match.cost = {{"coin", 5}};
  // Changes the server's record directly. Tickets and gems are given in plenty so that the level
  // alone can be the reason for a refusal.
  auto setLevel = [this](int level) {
    Server().Act(1001, [=](server::Casino& casino) {
      casino.Kept("player")["items"][size_t{0}].Set("amount", 9);
      casino.Kept("player")["balance"].Set("gem", 90);
      casino.Kept("player")["level"].Set("level", level);
    });
  };
  setLevel(7);
  EXPECT_THROW(Server().Ask(1001, "POST tournaments/register_match", Json::Object({{"match_id", glowcap}})),
               server::Refusal);
  // The game refuses by itself and names the level that is needed: no request goes out.
  EXPECT_FALSE(Await(Get<TournamentDataSource>().RequestSignUpAsync(match)));
  EXPECT_TRUE(Comes(R"({"text":"Reach level 8 to unlock it."})", 1));
  EXPECT_THAT(Calls("register_match"), IsEmpty());
  setLevel(8);
  // The level was raised on the server; signing in again lets the game learn of it.
  SignIn();
  EXPECT_TRUE(Await(Get<TournamentDataSource>().RequestSignUpAsync(match)));
}

TEST_F(TournamentsTest, EachRankingHasATabWithItsPlaces) {
  OpenList();
  OpenDetails(0);
  auto& awards = *Find("Pane/Awards")->Get<RecyclingList>();
  auto textsOf = [&](int row) {
    std::vector<std::string> texts;
    for (Text* text : awards.CellAt(row)->GetAllInChildren<Text>()) texts.push_back(text->GetText());
    return texts;
  };
  // The third row shows no number for its place, while the fourth begins with "4".
  EXPECT_THAT(textsOf(2), ElementsAre("150K", "5"));
  EXPECT_THAT(textsOf(3), ElementsAre("4", "50K"));
  Press(R"({"text":"Most spins"})");
  TournamentGameInfo match = Match(0);
  // A change to another part of the match must leave the chosen ranking in place, still with its 5
  // rows.
  ++match.registered_number;
  Tell(match);
  EXPECT_EQ(awards.CellCount(), 5);
  // Without rewards both the rows and the tabs go.
  match.rewards.clear();
  Tell(match);
  Pass(0.1);
  EXPECT_EQ(awards.CellCount(), 0);
  EXPECT_FALSE(Shows("Most spins"));
}

TEST_F(TournamentsTest, AListThatDoesNotComeCanBeAskedForAgain) {
  // The first answer is empty, which counts as a failure and offers the retry.
  Answer("tournaments", "");
  OpenList();
  Press("Pane/Status/Failed/Retry");
  EXPECT_EQ(List().CellCount(), 12);
}

TEST_F(TournamentsTest, TheServerPaysThePlaceThatHeHasPlayedFor) {
  auto signUp = [this](int id) {
    Server().Ask(1001, "POST tournaments/register_match", Json::Object({{"match_id", id}}));
  };
  // Books a win as a played result on the server, without the game having to run it.
  auto win = [this](const char* game, int64_t coins) {
    Server().Act(1001, [=](server::Casino& casino) {
      const Json played = Json::Object({{"game", game}, {"currency", "coin"}, {"bet", 1}, {"win", coins}});
      casino.features.Tell(server::Moment::played, casino, {.about = played});
    });
  };
  for (int id : {1, 3, 13}) EXPECT_THROW(signUp(id), server::Refusal) << id;  // over, too dear, not announced
  // Won before he signs up, and the next win is in another game. The 25 million come after the
  // sign-up and in the match's own game.
  win("lucky_harbor", 9'000'000);
  signUp(2);
  win("clover_hill", 9'000'000);
  win("lucky_harbor", 25'000'000);
  Enter("lucky_harbor");
  Tap("Leave");
  ASSERT_TRUE(Comes("TopBar"));
  EXPECT_TRUE(Comes(R"({"text":"Lucky Harbor tournament  ·  Most coins won #3  ·  Most spins –"})"));
  // Has the server run the match's end at once, so the test needn't wait for its time.
  auto end = [this](int id) {
    Server().Ask(1001, "timer tournaments/end", Json::Object({{"id", id}}));
    Pass(1);
  };
  end(2);
  EXPECT_TRUE(Shows("Lucky Harbor tournament\nMost coins won"));
  // The prize of the third place, which the lobby has just named.
  EXPECT_TRUE(Shows("150,000"));
  Press("Collect");
  signUp(7);
  end(7);
  EXPECT_EQ(TextOf("DialogWindow/Panel/Title"), "Lucky Harbor tournament");
}

// Has its own OpenList because it stands on another fixture, and lets a second pass after each tap
// itself.
class SpoiledTournamentsTest : public SpoiledAnswersTest {
 protected:
  void OpenList() {
    Tap("VipHall");
    Pass(1);
    TapText("Play your way to the top.");
    Pass(1);
  }
};

TEST_F(SpoiledTournamentsTest, OfTheList) {
  Try({.path = "tournaments", .act = [this] { OpenList(); }});
}

TEST_F(SpoiledTournamentsTest, OfASignUp) {
  Try({.path = "register_match",
       .act =
           [this] {
             // Gives the game one ticket, and the block below gives the server's record one too,
             // so both begin alike.
             Await(Play(R"({"type":"sync_inventory_data","items":[{"name":"ticket#0","amount":1}]})"));
             // Forgets the match both in his own record and in the shared one, so he can sign up
             // for it again when this runs anew.
             Server().Act(1001, [](server::Casino& casino) {
               casino.Forget("matches/2");
               casino.ForgetShared("tournaments/2");
               casino.Kept("player")["items"][size_t{0}].Set("amount", 1);
             });
             OpenList();
             Tap(R"({"path":"Match/Info","index":0})");
             Pass(1);
             Tap("Content/Join");
           },
       .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::tournaments
