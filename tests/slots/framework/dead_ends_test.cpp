/*
 * Plays the whole game against a sample server that refuses, cuts off or spoils its answers, and
 * checks that the player is told what happened and always has a way on. The first tests hand one
 * call to a shared helper, with the action that leads to it. The others queue answers with Answer
 * or Server().Add before the action that uses them up, so their order and number decide which
 * window comes next. Says waits for a window's words, Agree taps Ok, and most stories end back in
 * the lobby.
 */
#include "account/money/current_user_balance.h"
#include "core/text/localize_manager.h"
#include "server/server.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "slots/framework/spins/auto_spin_manager.h"
#include "store/purchase_manager.h"
#include "tests/plain_game.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::slots {
namespace {

TEST_F(SpoiledAnswersTest, OfTheSignIn) {
  Try({.path = "session", .holding = "pending_confirm_infos", .act = [this] { Reboot(); }, .leadsIn = true});
}

TEST_F(SpoiledAnswersTest, OfEnter) {
  Try({.path = "enter", .act = [this] {
         auto game = Get<shell::GameInfoDataSource>().GetLobbyGameInfo("lucky_harbor");
         Get<shell::GameEntranceManager>().Enter(game->name, game->game_levels[0]);
       }});
}

TEST_F(SpoiledAnswersTest, OfConfirm) {
  Try({.path = "confirm", .act = [this] {
         Enter("lucky_harbor");
         if (Find("Spin")) Tap("Spin");  // otherwise free spins go on
       }});
}

TEST_F(SpoiledAnswersTest, OfLeave) {
  // Leaving shares its path with other calls, such as the one for need_sync, so holding names the
  // text that marks a leave.
  Try({.path = "perform", .holding = "perform=leave", .act = [this] {
         Enter("lucky_harbor");
         if (Find("Spin")) Tap("Spin");
         Tap("Leave");
       }});
}

class DeadEndsTest : public WholeGameTest {
 protected:
  testing::AssertionResult Says(const char* term) {
    // Terms of the game and words sent by the server are both compared through Localized. The term
    // is added to a failure.
    return Until([&] { return TextOf("Body/Message") == core::Localized(term); }) << term;
  }
  void Agree() {
    Pass(0.5);
    Tap("Buttons/Ok");
  }
  testing::AssertionResult IsBackInTheLobby() {
    // The lobby can be active while the transition still covers it, so both are waited for.
    return Until(
        [this] { return World::Get().ActiveScene().Name() == "lobby/lobby" && !Find("Transition"); });
  }
};

TEST_F(DeadEndsTest, WhenTheSessionHasExpiredHeIsToldAndHisRoundGoesWithTheNextSignIn) {
  SignIn();
  Enter("lucky_harbor");
  // One refusal for each path. That of confirm brings the first "locked". The leave that follows
  // "game_halted" meets that of perform, which brings the second.
  for (const char* path : {"confirm", "perform"}) Answer(path, R"({"type":"error","msg":"locked"})", 401);
  Tap("Spin");
  ASSERT_TRUE(Says("locked"));
  Pass(5);
  EXPECT_FALSE(Shows(core::Localized("game_halted"))) << "the server's word comes first";
  Agree();
  ASSERT_TRUE(Says("game_halted"));
  Agree();
  ASSERT_TRUE(Says("locked"));
  Agree();
  ASSERT_TRUE(Says("leave_refused"));
  Pass(0.5);
  Tap("Buttons/Cancel");  // a restart
  ASSERT_TRUE(IsBackInTheLobby());
  // The round that was never confirmed travels with the new sign-in. The quotes are escaped
  // because the list is sent as text inside JSON, and the brace shows that it isn't empty.
  EXPECT_THAT(Calls("session").back(), testing::HasSubstr(R"(confirm_infos\":[{)"));
}

TEST_F(DeadEndsTest, WhereARoomStaysEmptyHeCanTryAgainOrLeaveOrRestart) {
  SignIn();
  // Refuses a single call. After "refused" he agrees to try again, and as no refusal is left, the
  // room fills.
  const auto refuse = [this] { Answer("perform", R"({"type":"error","msg":"locked"})", 401); };
  refuse();
  Enter("firefly_camp");
  for (const char* words : {"locked", "refused"}) {
    ASSERT_TRUE(Says(words));
    Agree();
  }
  ASSERT_TRUE(Comes("Camper"));

  // The first refusal meets the sync, the second the leave that he chooses in the window after it.
  for (int i = 0; i < 2; ++i) refuse();
  Play(R"({"type":"need_sync"})").Forget();
  ASSERT_TRUE(Says("locked"));
  Agree();
  ASSERT_TRUE(Says("refused"));
  Pass(0.5);
  Tap("Buttons/Cancel");  // he leaves
  ASSERT_TRUE(Says("locked"));
  Agree();
  ASSERT_TRUE(Says("leave_refused"));
  Pass(0.5);
  Tap("Buttons/Cancel");  // a restart
  EXPECT_TRUE(IsBackInTheLobby());
}

TEST_F(DeadEndsTest, HeIsAskedOneThingAtATime) {
  SignIn();
  Enter("lucky_harbor");
  // Keeps a first question open while the confirmation below fails and wants to ask its own.
  const Task<bool> question = Get<net::GameSyncService>().AskRetryOrLeave();
  Answer("confirm", "", 401);
  Get<net::GameSyncService>().Confirm(Json::Object({{"id", 1}}));
  Pass(1);
  EXPECT_FALSE(Shows(core::Localized("game_halted")));
  Agree();
  // The second question was not dropped. It comes as soon as the first is answered.
  EXPECT_TRUE(Says("game_halted"));
}

// Unless the server says why itself.
TEST_F(DeadEndsTest, WhoCannotLeaveIsToldWhyAndPlaysOn) {
  SignIn();
  Enter("lucky_harbor");
  // Each fault has to be used up within its own case, because the last Leave below must succeed.
  const std::pair<server::Fault, const char*> cases[] = {
      {{.on = "perform", .times = 6, .cut = server::Cut::before}, "network_not_reachable_description"},
      {{.on = "perform", .answer = 500}, "Dialog/please_contact_email"},
      {{.on = "perform", .answer = 404}, "refused"},
      {{.on = "perform", .answer = 422, .body = R"({"events":[{"type":"error","msg":"locked"}]})"},
       "locked"}};
  for (size_t played = 0; const auto& [fault, reason] : cases) {
    Server().Add(fault);
    Tap("Leave");
    ASSERT_TRUE(Says(reason));
    Agree();
    ASSERT_TRUE(Goes("DialogWindow"));
    Press("SpinControls/Spin");
    // Counts confirmations rather than looking at the reels: a new one proves that he can really
    // play on after the failed leave.
    EXPECT_TRUE(Until([&] { return Calls("confirm").size() > played; }));
    played = Calls("confirm").size();
  }
  Tap("Leave");
  EXPECT_TRUE(IsBackInTheLobby());
}

TEST_F(DeadEndsTest, WhoIsSentOutByARefusalOfHisLeaveCanLeave) {
  SignIn();
  Enter("lucky_harbor");
  Answer("confirm", "", 401);
  // The leave is refused, yet the refusal itself carries the order to go. That order is what gets
  // him out after its message.
  Answer("perform", R"({"type":"force_leave_machine"})", 401);
  Tap("Spin");
  ASSERT_TRUE(Says("game_halted"));
  Agree();
  ASSERT_TRUE(Says("Widgets/server_timeout_description"));
  Agree();
  EXPECT_TRUE(IsBackInTheLobby());
}

// And the second time the server sends him out itself.
TEST_F(DeadEndsTest, WhoseLeaveHasLedNowhereCanTryAgain) {
  SignIn();
  // The second word is what the order says itself. Without content it is "leave_refused" once
  // more.
  for (auto [order, reason] : {std::pair(R"({"type":"force_leave_machine"})", "leave_refused"),
                               {R"({"type":"force_leave_machine","content":"Closing"})", "Closing"}}) {
    Enter("lucky_harbor");
    // The first leave gets an empty answer and so leads nowhere. Agreeing tries again and meets
    // the order in the second answer.
    Answer("perform", "");
    Answer("perform", order, 401);
    Tap("Leave");
    for (const char* word : {"leave_refused", reason}) {
      ASSERT_TRUE(Says(word));
      Agree();
    }
    EXPECT_TRUE(IsBackInTheLobby());
  }
}

// He has chosen neither that it lies over the machine nor when.
TEST_F(DeadEndsTest, NothingIsBetForWhoCannotEndAutoSpin) {
  // Nothing but bets comes there.
  WriteContent("server/games/lucky_harbor.json", R"({
    "order": 0, "node": {"type": "game_entrance", "parent": "loop_scroll_container"},
    "info": {"id": "13", "bet_type": "coin", "game_levels": [{"id": "1", "game_zone_id": "121", "bets": [100]}]},
    "machine": {"rows": 3, "lines": ["11111"], "pays": {}, "scatter": "scatter", "free_spins": [0, 0, 0, 0, 0, 0],
                "strips": ["bell gull shell", "bell gull shell", "bell gull shell", "bell gull shell", "bell gull shell"]}})");
  int spins = 0;
  Ref<Object> window;
  // Lives outside the cases, since the busy state set by one function must last until the other
  // ends it.
  Subscription busy;
  auto hear = [this](const char* event) { return [=, this] { Play(event).Forget(); }; };
  auto open = [&](const char* name) {
    // Takes name by value because the function is run long after open has returned, but window by
    // reference so that close finds it.
    return [&, name] { window = Await(Get<shell::GameObjectFactory>().CreateTaskAsync(name)); };
  };
  auto close = [&] { window->Destroy(); };
  auto tap = [this](const char* button) { return [=, this] { Tap(button); }; };
  // What come lays over the machine, go takes away. An empty go means that he can't play on
  // afterwards, which differs from the ad's go: that one does nothing because the ad ends by
  // itself.
  struct {
    const char* what;
    std::function<void()> come, go;  // an order to leave stays
  } cases[] = {
      {"words", hear(R"({"type":"render_dialog","content":"Ahoy"})"), [this] { Agree(); }},
      {"what he has paid for",
       [this] { Get<store::PurchaseManager>().SubscriptionAsync({.sku = "captain_week"}, {}).Forget(); },
       tap("PurchaseResultWindow/Collect")},
      {"what the wheels of a purchase bring",
       [this] { Get<store::PurchaseManager>().RenderFreeWheelBonus({}).Forget(); },
       tap("AssetsWindow_Purchase/Collect")},
      {"a gift, and then another",
       hear(R"({"type":"change_assets","display":"account/received_assets","assets":{"key":1}},
               {"type":"change_assets","display":"account/received_assets","assets":{"key":1}})"),
       [&] {
         Tap("Collect");
         // Closing the first gift is not the end, as the second takes its place. These 5 seconds
         // show that no bet slips in between.
         Pass(5);
         EXPECT_EQ(spins, 0);
         Tap("Collect");
       }},
      {"an offer", hear(R"({"type":"update_promotion_group","iap_item_group":"a","infos":[]},
               {"type":"add_iap_gift","name":"daily_offer","iap_item_group":"a"})"),
       tap("Close")},
      {"a question", hear(R"({"type":"request_store_review"})"), tap("Close")},
      {"somebody's question", hear(R"({"type":"__received_friend_request","friend_request":{"id":5}})"),
       tap("Close")},
      {"a page", hear(R"({"type":"show_webview","resource":"shell/web_window","path":"news"})"),
       tap("Close")},
      {"a window", hear(R"({"type":"render_window","window":"redeem_input_panel"})"), tap("Close")},
      {"a leave that fails", [this] { Answer("perform", "", 404), Tap("Leave"); }, [this] { Agree(); }},
      {"a call", [&] { busy = Get<net::SystemStatus>().EnterBusy(); }, [&] { busy.End(); }},
      {"an ad", hear(R"({"type":"ad","placement_id":"in_game"})"), [] {}},
      {"a film that is fetched", open("video/share_panel"), close},
      {"a super win", open("video/super_win"), close},
      {"lost place", hear(R"({"type":"force_leave_machine"})"), {}},
      {"the end", hear(R"({"type":"force_quit_or_reboot","title":"Closing"})"), {}},
      {"another address", hear(R"({"type":"render_redirect","url":"https://a.test","force":true})"), {}},
  };
  bool isAtPlay = false;
  for (auto& [what, come, go] : cases) {
    SCOPED_TRACE(what);
    // Signs in for the first case and after each one without a go. "lost place" has none, for
    // example, so "the end" begins with a new sign-in, while the cases before share one visit.
    if (!std::exchange(isAtPlay, static_cast<bool>(go))) {
      SignIn();
      Enter("lucky_harbor");
      // Longer than the 1 + 35 seconds that are watched below, so the ad is still on all that
      // time.
      Do(R"({"do":"phone","set":"ad","to":{"seconds":40}})");
    }
    spins = 0;
    // Subscribed anew in each pass, because after another sign-in there may be another
    // GameManager.
    auto watch = Get<GameManager>().BeforeSpinStart().Subscribe([&] { ++spins; });
    Get<AutoSpinManager>().EnableAutoSpin(-1);
    // More than one spin shows that they follow each other by themselves.
    ASSERT_TRUE(Until([&] { return spins > 1; }));
    come();
    Pass(1);
    // Spins of the first second don't count, since the order has to arrive first. From here on
    // there must be none.
    spins = 0;
    Pass(35);
    EXPECT_EQ(spins, 0);
    if (!go) continue;
    go();
    // Auto spin was not ended, just held up: it goes on without being enabled again.
    EXPECT_TRUE(Until([&] { return spins > 1; }));
  }
}

TEST_F(DeadEndsTest, ARoundThatTheServerHasDroppedIsNotCalledKept) {
  SignIn();
  const std::string why = R"({"type":"error","msg":"locked"},)";
  // The same words come twice on purpose, to see that the server's reason is told each time and
  // not just the first.
  for (const std::string& words : {std::string(), why, why}) {
    Enter("lucky_harbor");
    Answer("confirm", words + R"({"type":"clear_pending_confirm_infos"})", 422);
    Tap("Spin");
    if (!words.empty()) {
      ASSERT_TRUE(Says("locked")) << "each time";
      Agree();
    }
    // The server has dropped the round, so he hears that the game is out of step instead of
    // "game_halted", and is led out.
    ASSERT_TRUE(Says("game_out_of_step"));
    Agree();
    ASSERT_TRUE(IsBackInTheLobby());
  }
}

TEST_F(DeadEndsTest, AnEntryThatLeadsNowhereIsAnErrorButItsSceneMayComeLate) {
  SignIn();
  auto game = Get<shell::GameInfoDataSource>().GetLobbyGameInfo("lucky_harbor");
  auto enter = [&](int status, const char* body) {
    Server().Add({.on = "enter", .answer = status, .body = body});
    Get<shell::GameEntranceManager>().Enter(game->name, game->game_levels[0]);
  };
  // A refusal by status has a message of its own. The other three arrive as successes but hold
  // nothing that opens a game: no JSON, no events, or an empty list of them.
  for (auto [status, body] : {std::pair(429, ""), {200, "<html>"}, {200, "{}"}, {200, R"({"events":[]})"}}) {
    enter(status, body);
    ASSERT_TRUE(Says(status == 200 ? "game_did_not_open" : "Dialog/please_contact_email")) << body;
    Agree();
    ASSERT_TRUE(Goes("DialogWindow"));
  }
  // Holds the last result but no order to load the scene. That order follows two seconds later by
  // itself.
  enter(200, R"({"events":[{"type":"last_confirmed","data":{"id":1,"initial_layout":[]}}]})");
  Pass(2);
  Await(Play(R"({"type":"load_scene","scene":"lucky_harbor"})"));
  EXPECT_TRUE(Comes("Spin"));
  // Gives the warning that the game did not open time to appear, which it must not do once the
  // scene has come.
  Pass(6);
  EXPECT_FALSE(Find("DialogWindow"));
}

TEST_F(DeadEndsTest, ASceneThatCannotStartLeadsBack) {
  SignIn();
  // Loads the scene without entering the game, so there is no last result for it to start from.
  Play(R"({"type":"load_scene","scene":"lucky_harbor"})").Forget();
  ASSERT_TRUE(Says("game_not_started"));
  ASSERT_TRUE(Goes("Transition"));
  Agree();
  ASSERT_TRUE(IsBackInTheLobby());

  // Now he enters properly, first without a last result and then with one whose bet_standard is 0.
  // Neither can be started from.
  for (const char* last : {"", R"({"type":"last_confirmed","data":{"bet_standard":0}},)"}) {
    Answer("enter", last + std::string(R"({"type":"load_scene","scene":"lucky_harbor"})"));
    Enter("lucky_harbor");
    ASSERT_TRUE(Says("game_not_started"));
    Agree();
    ASSERT_TRUE(IsBackInTheLobby());
  }

  Play(R"({"type":"load_scene","scene":"shell/login"})").Forget();
  ASSERT_TRUE(Comes("Login"));
  EXPECT_TRUE(IsBackInTheLobby());
}

TEST_F(DeadEndsTest, AResultWithImpossibleNumbersIsNotPlayed) {
  // A bet of nothing, a boost far beyond any whole number type, and a count at the limit of a
  // 32-bit int, where one more would overflow.
  for (const char* member : {R"("bet_standard":0)", R"("game":{"boost":1e300})",
                             R"("game":{"freespins":1,"free_played":2147483647})"}) {
    SCOPED_TRACE(member);
    SignIn();
    // Doubled braces are written as single ones by fmt, and the lone pair takes the member. The
    // bad result waits in the batch, so it is met at the first spin and not on entering.
    Server().Add({.on = "enter",
                  .answer = 200,
                  .body = fmt::format(R"({{"events":[
        {{"type":"last_confirmed","data":{{"id":1,"initial_layout":[]}}}},{{"type":"load_scene","scene":"lucky_harbor"}},
        {{"type":"initialize_bet","bets":[1000]}}],"batch":[{{"id":2,"win":5,{},"events":[{{"type":"bet_finish"}}]}}]}})",
                                      member)});
    Enter("lucky_harbor");
    Tap("Spin");
    EXPECT_TRUE(Says("room_update_failed_content"));
    // A result that can't be played must not be reported to the server as played.
    EXPECT_THAT(Calls("confirm"), testing::IsEmpty());
    EXPECT_GT(Get<account::CurrentUserBalance>().Coin().Current(), 0);
  }
}

// The first two spin only with a result at hand, so he can't tap for one. In a room he may stand and watch.
TEST_F(DeadEndsTest, ReelsThatWaitForAResultSayThatNoneComes) {
  // The batch is empty, so all three games open without a result at hand.
  for (auto [game, areWaiting] :
       {std::pair("moon_rabbit", true), {"comet_run", true}, {"coral_party", false}}) {
    SCOPED_TRACE(game);
    SignIn();
    Server().Add({.on = "enter",
                  .answer = 200,
                  .body = fmt::format(R"({{"events":[
        {{"type":"last_confirmed","data":{{"id":1,"initial_layout":[]}}}},{{"type":"load_scene","scene":"{}"}},
        {{"type":"initialize_bet","bets":[1000]}}],"batch":[]}})",
                                      game)});
    Enter(game);
    // Both outcomes are expected here, so the assertion is turned into a plain bool. For
    // coral_party the whole wait has to run out.
    EXPECT_EQ(static_cast<bool>(Says("room_update_failed_content")), areWaiting);
  }
}

TEST_F(DeadEndsTest, EveryGameHearsThatThePlayerMustLeave) {
  // The type and the scene both have to be in place before SignIn starts the game. The order to
  // leave is then met by a game that is no slot machine.
  addTypes = [](Types& types) { types.Add<shell::PlainGame>(); };
  WriteContent("games/derby/main.scene.json", shell::PlainGame::SceneWith());
  SignIn();
  Enter("derby");
  Play(R"({"type":"force_leave_machine","content":"Closing"})").Forget();
  ASSERT_TRUE(Says("Closing"));
  Agree();
  EXPECT_TRUE(IsBackInTheLobby());
}

}  // namespace
}  // namespace tidewheel::slots
