/*
 * Plays spins in the sample game and follows the money: what the client shows, what it confirms to
 * the server and what the server keeps. The first tests set balance, bets and results by events
 * and lay out the answers themselves; the later ones plant the next result in the sample server
 * and compare its balance with the client's. A spin takes its bet at once and is confirmed when
 * the reels stop, and much here turns on confirmations, results or leaving that are late, refused
 * or lost.
 */
#include <fmt/core.h>

#include "account/sign_in/dev.h"
#include "engine/controls/button.h"
#include "engine/platform/folder.h"
#include "engine/ui/canvas.h"
#include "slots/reel_set/single_slots.h"
#include "slots/small_spin/spin_manager_v2.h"
#include "tests/slots/room/camp.h"

namespace tidewheel::slots {
namespace {

using testing::ElementsAre;

// Seated, with 1,000 coins and a bet of 200. The server takes any confirmation, unless a test says otherwise.
class SmallSpinTest : public CampTest {
 protected:
  // Adds as many results as asked for, each by its own event. With 0 the client has none in store,
  // and a spin has to wait for a fetch.
  void Begin(int results) {
    EnterCamp();
    SitDown();
    Play(
        R"({"type":"sync_balance_values","coin":1000}, {"type":"set_bets","bets":[100,200,500],"bet_index":1})")
        .Forget();
    for (int i = 0; i < results; ++i) Play(Results("add")).Forget();
  }
  // The word given becomes the start of the event's type: "add" makes "add_future_results".
  static std::string Results(const std::string& how) {
    return R"({"type":")" + how + R"(_future_results","future_results":[{"events":[
        {"type":"spin","result":[["ace","king","tent"],["ace","king","tent"],["king","ace","ace"]]}]}]})";
  }
  SpinManagerV2& Spins() { return Get<SpinManagerV2>(); }
  // Stops at once, so that no test waits for the reels to end by themselves. The assertion leaves
  // only this helper, not the test that called it.
  void SpinAndStop() {
    Spins().Spin();
    Spins().Stop();
    ASSERT_TRUE(Until([&] { return !Spins().IsSpinning().Current(); }, 10));
  }
  std::vector<std::string> Confirmed() {
    std::vector<std::string> bets;
    for (const auto& call : Server().Received("confirm"))
      bets.push_back(call.Field("bets") + call.Field("feature"));
    return bets;
  }
};

TEST_F(SmallSpinTest, ASpinIsPaidStopsByItselfAndIsConfirmed) {
  Begin(3);
  Server().Add({.on = "confirm", .delay = 20, .answer = 200});
  Answer("confirm", "");
  account::Dev::SetSpinFeature("jackpot");
  Tap("SpinControls/Spin");
  // A second spin while the first is running has to do nothing: 1000 - 200 leaves 800, not 600.
  Spins().Spin();
  EXPECT_EQ(Coins(), 800);
  EXPECT_FALSE(Get<BetManagerV2>().CanSetBet.Current());
  // The reels stop by themselves between this look at 2.8 s and the next at 3.1 s, and the
  // confirmation goes out with that.
  Pass(2.8);
  EXPECT_TRUE(Spins().CanStop().Current());
  Pass(0.3);
  EXPECT_THAT(Confirmed(), ElementsAre("[200]jackpot"));
  ASSERT_TRUE(Comes("SpinControls/Spin"));
  // Both spins end while the first confirmation is still unanswered. They wait for it and then go
  // together as "[200,200]", which leaves 1000 - 3 * 200 = 400.
  SpinAndStop();
  SpinAndStop();
  EXPECT_EQ(Confirmed().size(), 1u);
  Pass(20);
  EXPECT_THAT(Confirmed(), ElementsAre("[200]jackpot", "[200,200]"));
  EXPECT_EQ(Coins(), 400);
  EXPECT_EQ(Server().Received("confirm")[0].Field("id"), "s411");
}

TEST_F(SmallSpinTest, TheReelsTurnUntilAResultComes) {
  Begin(0);
  // Eight failures are two whole fetches of four tries. The ninth request succeeds and brings two
  // results, of which the spin uses one.
  Server().Add({.on = "game_session", .times = 8, .answer = 500});  // a fetch is sent four times
  Answer("game_session", Results("add") + "," + Results("add"));
  Answer("confirm", "");
  Spins().Spin();
  Spins().Stop();
  ASSERT_TRUE(Until([&] { return Calls("game_session").size() == 8; }));
  // Stopping without a result must not halt the reels, as there is nothing yet for them to show.
  Spins().Stop();
  Pass(2.5);
  EXPECT_TRUE(World::Get().ActiveScene().FindFirst<SingleSlots>()->IsSpinning());
  Pass(10);
  EXPECT_FALSE(Spins().IsSpinning().Current() || Spins().CanStop().Current());
  EXPECT_EQ(Calls("game_session").size(), 9u);
  EXPECT_EQ(Coins(), 800);
  EXPECT_EQ(Get<FutureResultsRepo>().Count(), 1u);
  EXPECT_THAT(Confirmed(), ElementsAre("[200]"));
  Tap("Buttons/Ok");
  EXPECT_TRUE(Goes("DialogWindow", 2)) << "there was only one";
}

TEST_F(SmallSpinTest, WhoHasLeftIsNotToldThatNoResultCame) {
  Begin(0);
  Answer("game_session", "");
  Server().Add({.on = "game_session",
                .delay = 10,
                .answer = 403,
                .body = Json::Parse(R"({"events":[{"type":"error","msg":"locked"}]})")});
  Spins().Spin();
  Spins().Stop();
  ASSERT_TRUE(Until([&] { return Calls("game_session").size() == 2; }));  // by itself
  Tap("Leave");
  // He is out before the 10 s of the refused fetch are over, so its error arrives when the game is
  // gone.
  ASSERT_TRUE(Comes("TopBar", 9));
  Pass(10);
  EXPECT_FALSE(Find("DialogWindow"));
}

TEST_F(SmallSpinTest, AFailedConfirmationIsNotRepeatedAndWhatWaitedGoesFirst) {
  Begin(3);
  Server().Add({.on = "confirm", .delay = 10, .answer = 500});
  Answer("confirm", "");
  Server().Add({.on = "redemptions", .delay = 15});
  const auto other =
      Get<net::EventQueueHttpClient>().RunFromServerAsync({.api = "redemptions", .isBusy = false});
  // The first confirmation fails after 10 s, and its 200 is never sent again. The 100 from the
  // next spin waits meanwhile and then goes ahead of the 500 in one request.
  SpinAndStop();
  Get<BetManagerV2>().DecreaseBet();
  SpinAndStop();
  EXPECT_TRUE(Await(other));
  Get<BetManagerV2>().SetMaxBet();
  SpinAndStop();
  EXPECT_THAT(Confirmed(), ElementsAre("[200]", "[100,500]"));

  Await(Play(R"({"type":"sync_balance_values","coin":200})"));
  Spins().Spin();
  EXPECT_FALSE(Spins().IsSpinning().Current()) << "he has 200 left";
}

TEST_F(SmallSpinTest, WhatIsRefusedCostsAndBringsNothing) {
  Begin(0);
  Await(Play(R"({"type":"add_future_results","future_results":[{"events":[
      {"type":"spin","result":[["ace","king","tent"],["ace","king","tent"],["king","ace","ace"]]},
      {"type":"change_balance","coin":300}]}]})"));
  // The client has by then counted the bet and the win, 1000 - 200 + 300 = 1100. The refusal has
  // to take back both.
  Server().Add({.on = "confirm", .delay = 1, .answer = 422});
  SpinAndStop();
  Pass(3);
  EXPECT_EQ(Coins(), 1000);
}

// Some servers name no win, but tell what he has then.
TEST_F(SmallSpinTest, ABalanceInTheAnswerToASpinHoldsItsBet) {
  Begin(2);
  for (int64_t has : {1300, 1300}) {  // a win of 500, and one as high as the bet
    Answer("confirm", fmt::format(R"({{"type":"sync_balance","coin":{}}})", has));
    SpinAndStop();
    // The balance told is already without the bet. Taking 200 off it once more would show 1100.
    EXPECT_EQ(Coins(), has);
  }
}

TEST_F(SmallSpinTest, TheBarShowsBetFreeSpinsAndWin) {
  Begin(1);
  auto bet = [&] {
    // The three digits tell whether less, more and max can be pressed: "100" at the highest bet,
    // "011" at the lowest.
    auto can = [&](const char* name) { return Find(name)->Get<Button>()->IsInteractable() ? "1" : "0"; };
    return TextOf("Bet/Amount/Number") + " " + can("Bet/Less") + can("Bet/More") + can("Bet/Max");
  };
  EXPECT_EQ(bet(), "200 111");
  Tap("Bet/Max");
  EXPECT_EQ(bet(), "500 100");
  Get<BetManagerV2>().IncreaseBet();
  // An empty list is reported as an error and the old bets stay, but the choice falls back to the
  // first of them, 100. The other error comes from raising the highest bet.
  Play(R"({"type":"set_bets","bets":[]})").Forget();
  EXPECT_EQ(bet(), "100 011");
  EXPECT_EQ(TakeErrors().size(), 2u);

  EXPECT_EQ(TextOf("Win/Amount"), "");
  Play(
      R"({"type":"set_last_win","last_win":2500}, {"type":"set_free_spins","free_spins":10,"free_played":3})")
      .Forget();
  Pass(1.1);
  EXPECT_EQ(TextOf("Win/Amount") + " " + TextOf("Free/Count"), "2,500 3/10");
  EXPECT_FALSE(Get<BetManagerV2>().CanSetBet.Current());
  Tap("SpinControls/Free");
  EXPECT_TRUE(Spins().IsSpinning().Current());
  // A free spin takes no bet, so the balance stays whole although the reels turn.
  EXPECT_EQ(Coins(), 1000);
}

TEST_F(SmallSpinTest, AgreesWithTheSampleServerOnEveryCoin) {
  EnterCamp();
  Spins().Spin();
  EXPECT_FALSE(Spins().IsSpinning().Current()) << "he stands";
  SitDown();
  // Plants five free spins in the next result, so the run is sure to have some and doesn't depend
  // on chance.
  Server().Script(Json::Parse(R"({"kept":"sessions/s411","set":{"next":{"win":0,"free_spins":5,"lines":[],
      "result":[["ace","king","tent"],["ace","king","tent"],["king","ace","ace"]]}}})"));
  int free = 0;
  for (int spin = 0; spin < Repeats("SPINS", 30); ++spin) {
    free += Spins().IsFreeSpin().Current();
    // The bets may be changed only between paid spins; in free spins they are left as they are.
    if (Get<BetManagerV2>().CanSetBet.Current()) Get<BetManagerV2>().InitBets({1000, 2000, 5000}, spin % 3);
    SpinAndStop();
    ASSERT_EQ(ServerKeeps()["balance"]["coin"], Coins()) << spin;
  }
  EXPECT_GE(free, 5);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  EXPECT_THROW(Server().Ask(1001, "PUT confirm", Json::Object({{"id", "s411"}, {"bets", "[-1000]"}})),
               server::Refusal);
}

TEST_F(SmallSpinTest, ALostOrOvertakenConfirmationLeavesNoWrongBalance) {
  EnterCamp();
  SitDown();
  auto nextWins = [&] {
    Server().Script(
        Json::Parse(R"({"kept":"sessions/s411","set":{"next":{"win":50000,"free_spins":0,"lines":[],
        "result":[["ace","king","tent"],["ace","king","tent"],["king","ace","ace"]]}}})"));
  };
  nextWins();
  // The server never deals with the first winning spin's confirmation. The client has to come back
  // to the server's balance with the next spin.
  Server().Add({.on = "confirm", .answer = 500});
  SpinAndStop();
  Tap("Ok");
  SpinAndStop();
  EXPECT_EQ(ServerKeeps()["balance"]["coin"], Coins());

  nextWins();
  // The confirmation is still under way when he leaves, and the 20 s below let it arrive in the
  // lobby.
  Server().Add({.on = "confirm", .delay = 15});
  SpinAndStop();
  Tap("Leave");
  ASSERT_TRUE(Comes("TopBar", 10));
  Pass(20);
  EXPECT_EQ(ServerKeeps()["balance"]["coin"], Coins());
}

// Nobody tells him there what he has.
TEST_F(SmallSpinTest, WhoLeavesHasHisBetBackOrItsWin) {
  WriteContent("server/strict.json", "true");
  EnterCamp();
  const struct {
    double after, late, result;  // he leaves, and how late the answers are to that and to the spin
  } leaves[] = {{0, 0, 0}, {1, 0, 0}, {3.2, 0, 0}, {5, 0, 0}, {1, 2.5, 2}};
  for (const auto& [after, late, result] : leaves) {
    SitDown();
    Server().Script(
        Json::Parse(R"({"kept":"sessions/s411","set":{"next":{"win":50000,"free_spins":0,"lines":[],
        "result":[["ace","king","tent"],["ace","king","tent"],["king","ace","ace"]]}}})"));
    if (result > 0) Server().Add({.on = "game_session", .late = result});
    Tap("SpinControls/Spin");
    Pass(after);
    // Added only now, so that it holds back the answer to leaving and not the one to sitting down.
    Server().Add({.on = "perform", .late = late});
    Tap("Leave");
    ASSERT_TRUE(Comes("TopBar", 10));
    Pass(5);
    EXPECT_EQ(ServerKeeps()["balance"]["coin"], Coins()) << after;
    EXPECT_TRUE(ServerKeeps("sessions/s411")["next"]["bet"].IsNone()) << "he is still to pay for a result";
    Enter("firefly_camp");
    ASSERT_TRUE(Comes("Camper"));
  }
}

// Whether he leaves, is killed or plays on at another bet: what he has seen is his, and never comes again.
TEST_F(SmallSpinTest, AResultBelongsToTheBetThatItWasHandedOutFor) {
  EnterCamp();
  for (const char* next : {"leaves", "is killed", "bets more"}) {
    SCOPED_TRACE(next);
    SitDown();
    Server().Script(
        Json::Parse(R"({"kept":"sessions/s411","set":{"next":{"win":5000000,"free_spins":0,"lines":[],
        "result":[["tent","tent","tent"],["ace","king","tent"],["king","ace","ace"]]}}})"));
    const int64_t had = ServerKeeps()["balance"]["coin"].Integer();
    Get<BetManagerV2>().InitBets({1000, 5000}, 0);
    // The result has been seen, but its confirmation fails, so the server has to settle it in some
    // other way.
    Server().Add({.on = "confirm", .answer = 500});
    SpinAndStop();
    Tap("Ok");
    if (next == std::string("leaves")) {
      Tap("Leave");
      ASSERT_TRUE(Comes("TopBar", 10));
    }
    if (next == std::string("bets more")) {
      Get<BetManagerV2>().SetMaxBet();
      // Keeps the second spin from being settled, so the server's balance shows only what the
      // first one did.
      Server().Add({.on = "confirm", .delay = 100});
      SpinAndStop();
    } else {
      SignIn();
    }
    // The win is reckoned at the bet of 1000 that the result was handed out for, also where he has
    // since gone on to 5000.
    EXPECT_EQ(ServerKeeps()["balance"]["coin"].Integer() - had, -1000 + 5000);
    EXPECT_NE(ServerKeeps("sessions/s411")["next"]["result"][size_t{0}][size_t{0}], Json("tent"));
    // The second spin is still unconfirmed here, so the client's balance is rightly not the
    // server's, and the comparison below would fail.
    if (next == std::string("bets more")) break;
    EXPECT_EQ(ServerKeeps()["balance"]["coin"], Coins());
    Enter("firefly_camp");
    ASSERT_TRUE(Comes("Camper"));
  }
}

TEST_F(SmallSpinTest, TheDevelopersButtonAsksItsManager) {
  const Json scene = Json::Parse(*Folder("content").Read("games/firefly_camp/main.scene.json"));
  // Appending to the children changes the scene itself, which is written back whole. This has to
  // happen before Begin, which enters the game and loads it.
  scene["children"].Append(Json::Parse(R"({"name": "Tools", "Canvas": {}, "children": [
      {"template": "shell/button", "at": [-400, 200], "slots.MockSpinUI": {"_spinButton": "."}}]})"));
  WriteContent("games/firefly_camp/main.scene.json", scene.Write());
  Begin(3);
  const Button& button = *Find("Tools/Button")->Get<Button>();
  Tap("Tools/Button");
  EXPECT_EQ(Coins(), 800);
  EXPECT_FALSE(button.IsInteractable());
  EXPECT_TRUE(Until([&] { return button.IsInteractable(); }));
}

}  // namespace
}  // namespace tidewheel::slots
