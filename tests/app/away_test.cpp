/*
 * Plays the whole game against its own server and checks what reaches the player when something
 * was in the way: a broken or closed line, a lost or late answer, a scene that is changing, or a
 * refusal. A test signs in or starts the game, brings him to a place, and lets the server or other
 * players act through As, Push, Do or rules added for a call. A rule has to stand before the step
 * that makes its call. Then the test waits with Until, Comes or Goes, and counts windows or
 * compares his balance with the server's.
 */
#include <fmt/core.h>

#include "account/current_user.h"
#include "account/people/current_user_redeem_code_info.h"
#include "club/club_manager.h"
#include "club/club_service.h"
#include "club/my_club_manager.h"
#include "club/window/club_life_cycle.h"
#include "core/text/localize_manager.h"
#include "engine/platform/own_key.h"
#include "server/server.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/framework/game_manager.h"
#include "slots/small_spin/spin_manager_v2.h"
#include "social/broadcasts/broadcast_manager.h"
#include "social/conversations/chat_manager.h"
#include "social/friends/friend_manager.h"
#include "social/gifts/gift_manager.h"
#include "tests/whole_game.h"
#include "video/library/video_uploaded_manager.h"

namespace tidewheel {
namespace {

// What happens to a player while he can't hear of it, or is busy elsewhere. The others are players of the
// house, who act by its calls.
class AwayTest : public WholeGameTest {
 protected:
  static constexpr int64_t felix = 7, frog = 8, octavia = 9;

  // Waits until the game has noticed, so that a later wait for HasLine can't be met by the old
  // line.
  void CloseLine() {
    Server().CloseCable(Me());
    ASSERT_TRUE(Until([this] { return !HasLine(); }));
  }
  // Asks the server, not the game: a line may be open while the channel on it was refused or isn't
  // joined yet.
  bool Listens(const char* channel = "PlayerChannel") {
    bool does = false;
    Server().Act(Me(), [&](server::Casino& casino) { does = casino.Listens(channel); });
    return does;
  }
  // A room that others are in, too: the camp or the table.
  void GoInto(std::string_view room) {
    if (room == "baccarat") {
      Tap("Baccarat");
      ASSERT_TRUE(Comes("TrayChip"));
    } else {
      Enter(std::string(room));
      ASSERT_TRUE(Comes("Camper"));
    }
    Pass(1);
  }
  // Gift 13 adds 800000 coins to his balance, which the test of a gift during a spin counts on.
  void Give() { As(felix, "POST gifts/send_to_user", {{"id", 13}, {"user_id", Me()}}); }
  // Counts instead of finding, because a window shown twice would be a mistake too.
  static int CountShown(std::string_view name) {
    return static_cast<int>(std::ranges::count(app::ShownObjects(), name, &Object::Name));
  }
};

TEST_F(AwayTest, WhoseLineWasBrokenIsToldOfAllThatCame) {
  WriteContent("server/social.json", R"({"people":[],"service_answers":{"en":["hm"]},"sensitive_words":[]})");
  Json store = Json::Parse(Folder("content").Read("server/store.json").value());
  store.Set("current_pays", Json::Array({"alipay"}));
  WriteContent("server/store.json", store.Write());
  SignIn();
  ASSERT_TRUE(Await(Get<club::ClubService>().JoinAsync(7)));
  const Json talk = As(felix, "GET conversations/build", {{"user_id", Me()}})[size_t{0}]["conversations"];
  const std::string chat = talk[size_t{0}]["id"].Text();
  const std::string page =
      As(Me(), "POST orders", {{"product_id", "coins_1"}, {"sub_type", "alipay"}})[size_t{0}]["url"].Text();
  // The kick below needs this id, and it is read while the line still stands.
  const int64_t membership = Get<club::MyClubManager>().Members().Find(Me())->Id;
  Get<social::ChatManager>().GetDataReady(false);
  Get<social::FriendManager>().GetDataReady(false);
  Pass(1);

  BreakLine();
  As(felix, "POST conversations/" + chat + "/messages", {{"content", "ahoy"}});
  As(octavia, "POST friend_requests", {{"user_id", Me()}, {"remark", "hi"}});
  Give();
  Do(R"({"do":"server","on":"package","package":{"category":"transfer_from_player","coin":3000,"content":"F"}})");
  // Cuts off what stands before the path in the order's url: one that ends in /pay/17 becomes GET
  // /pay/17. Visiting the page pays the order, while the game has no line to hear of it.
  Server().Ask(Me(), "GET " + page.substr(page.find("/pay/")));
  As(felix, fmt::format("DELETE club_memberships/{}/kick", membership));
  // Neither the gift nor the purchase may show before the line is back.
  EXPECT_EQ(CountShown("GiftScreenEffect") + CountShown("AssetsWindow_Purchase"), 0);

  ASSERT_TRUE(Until([this] { return HasLine(); }, 10));
  ASSERT_TRUE(Comes("GiftScreenEffect", 5));
  Pass(1);
  EXPECT_EQ(Get<social::ChatManager>().TotalUnhandledDataCount().Current(), 1);
  EXPECT_EQ(Get<social::FriendManager>().ReceivedFriendRequests().Current().size(), 1u);
  EXPECT_FALSE(Get<club::ClubManager>().IsInClub().Current());
  EXPECT_EQ(CountShown("GiftScreenEffect"), 1);
  EXPECT_EQ(CountShown("TransferReceiveWindow"), 1);
  EXPECT_EQ(CountShown("AssetsWindow_Purchase"), 1);
  EXPECT_TRUE(Shows("You have been removed from the club."));
  ExpectTheServersBalance();

  // Once: the next line brings nothing of that again.
  for (const char* window : {"GiftScreenEffect", "AssetsWindow_Purchase", "DialogWindow"}) {
    // Cleared away, so that whatever is counted after the second break must have come with it.
    if (Object* shown = Find(window)) shown->Destroy();
  }
  Pass(1);
  BreakLine();
  ASSERT_TRUE(Until([this] { return HasLine(); }, 10));
  Pass(2);
  EXPECT_EQ(CountShown("GiftScreenEffect") + CountShown("AssetsWindow_Purchase") + CountShown("DialogWindow"),
            0);
  ExpectTheServersBalance();
}

TEST_F(AwayTest, ALineThatTheServerHasClosedIsOpenedAgainAtTheNextStep) {
  SignIn();
  CloseLine();
  // In the lobby a closed line stays closed, even for thirty seconds, until he does something.
  Pass(30);
  EXPECT_FALSE(HasLine());
  Enter("lucky_harbor");
  EXPECT_TRUE(Until([this] { return HasLine(); }, 5));
  CloseLine();
  Tap("Top/Leave");
  ASSERT_TRUE(Comes("BottomBar"));
  EXPECT_TRUE(Until([this] { return HasLine(); }, 5));

  for (const char* room : {"firefly_camp", "baccarat"}) {
    SCOPED_TRACE(room);
    // An assertion that fails inside GoInto leaves GoInto alone, so the test has to stop here
    // itself.
    ASSERT_NO_FATAL_FAILURE(GoInto(room));
    CloseLine();
    // In a room the line must come back without a step of his. 60 seconds are allowed here,
    // against the 5 after a step.
    EXPECT_TRUE(Until([this] { return HasLine(); }, 60)) << "whatever he does";
    Pass(0.5);
    EXPECT_EQ(CountShown("Reconnecting") + CountShown("DialogWindow"), 0);
    Get<shell::GameLeaveManager>().Leave();
    ASSERT_TRUE(Comes("BottomBar"));
    ASSERT_TRUE(Goes("Transition"));
  }
}

// No answer to his leave has come, but it has counted.
TEST_F(AwayTest, WhoStaysWhereHeHasLeftIsToldSo) {
  SignIn();
  for (const char* room : {"firefly_camp", "baccarat"}) {
    SCOPED_TRACE(room);
    ASSERT_NO_FATAL_FAILURE(GoInto(room));
    // The server carries the leave out but its answer is cut off, six times over, so that the
    // game's repeats are lost as well.
    Server().Add({.on = "perform", .times = 6, .cut = server::Cut::after});
    Get<shell::GameLeaveManager>().Leave();
    Press("Buttons/Ok");  // he stays
    // He chose to stay, but the server has already let him go, and this notice then leads him to
    // the lobby.
    ASSERT_TRUE(Until([&] { return Shows(core::Localized("Widgets/server_timeout")); }, 10));
    Press("Buttons/Ok");
    ASSERT_TRUE(Comes("BottomBar"));
    ASSERT_TRUE(Goes("Transition"));
  }
}

TEST_F(AwayTest, WhyHeMayNotLeaveIsReadBeforeHeIsAskedAgain) {
  SignIn();
  Enter("lucky_harbor");
  const Task<bool> answer = Get<net::GameSyncService>().AskRetryOrLeave();
  // Must be set before he presses Cancel, which makes the call that is refused.
  Answer("perform", R"({"type":"render_error","content":"The match goes on."})", 422);
  Press("Buttons/Cancel");  // he leaves
  ASSERT_TRUE(Until([this] { return Shows("The match goes on."); }, 5));
  Pass(1);
  // The refusal stands alone; the question comes back after it has been read.
  EXPECT_EQ(CountShown("DialogWindow"), 1);
  Press("Buttons/Ok");
  EXPECT_TRUE(Until([this] { return Shows(core::Localized("connection_failure")); }, 5));
}

// Neither its calls nor the files of windows that come by themselves.
TEST_F(AwayTest, WhatHeHasNotAskedForLocksNothing) {
  int shades = 0;
  SignIn();
  // Adds one whenever the dimmer turns on; turning off adds nothing.
  const auto watched = Get<net::SystemStatus>().IsDimmer().Subscribe([&](bool is) { shades += is; });
  struct {
    const char* what;
    std::function<void()> come;
    const char* shown = nullptr;
  } cases[] = {
      {"somebody's first words",
       [this] {
         const Json talk =
             As(felix, "GET conversations/build", {{"user_id", Me()}})[size_t{0}]["conversations"];
         As(felix, "POST conversations/" + talk[size_t{0}]["id"].Text() + "/messages", {{"content", "ahoy"}});
       }},
      {"his language", [this] { Get<account::CurrentUserInfo>().UpdateLocale("en").Forget(); }},
      {"a package",
       [this] {
         Do(R"({"do":"server","on":"package","package":{"category":"transfer_from_player","coin":1,"content":"F"}})");
       },
       "TransferReceiveWindow"},
      {"a window", [this] { Play(R"({"type":"render_window","window":"store/bonus/enter_code"})").Forget(); },
       "InputRedeemCodePanel"},
      {"items",
       [this] {
         Play(R"({"type":"change_assets","display":"account/received_assets","assets":{"key":1}})").Forget();
       },
       "ReceivedAssetsWindow"},
      {"a page",
       [this] { Play(R"({"type":"show_webview","resource":"shell/web_window","path":"news"})").Forget(); },
       "WebWindow"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    c.come();
    Pass(1);
    // Reads the count and sets it back to 0, so that a case doesn't answer for the one before.
    EXPECT_EQ(std::exchange(shades, 0), 0);
    if (!c.shown) continue;
    ASSERT_TRUE(Find(c.shown));
    Find(c.shown)->Destroy();
    Pass(0.1);
  }
}

TEST_F(AwayTest, WhatHeIsToldOnHisWayIsShownWhereItLeads) {
  SignIn();
  Press(R"({"text":"Lucky Harbor"})");
  const Json told = Json::Parse(R"([{"type":"render_dialog","content":"You have come fifth."}])");
  const Json paid = Json::Parse(R"([{"type":"change_balance","coin":777}])");
  // The ways follow on each other: from the lobby to the machine, back again, and on to the table.
  for (std::string_view way : {"LevelButton", "Top/Leave", "Baccarat"}) {
    SCOPED_TRACE(way);
    // Which call is made depends on the way, so all three are slowed.
    for (const char* call : {"game_sessions/enter", "perform", "rooms/enter_baccarat"})
      Server().Add({.on = call, .late = 1});
    const int64_t coins = Coins();
    Tap(way);
    Pass(0.5);
    Server().Push(told, "PlayerChannel", Me());
    Server().Push(paid, "PlayerChannel", Me());
    Do(R"({"do":"server","on":"package","package":{"category":"transfer_from_player","coin":1,"content":"F"}})");
    Pass(0.2);
    // After 0.5 and 0.2 seconds the answer, a second late, is still to come. The 777 count
    // already, though the windows wait; the package's one coin isn't in the sum.
    EXPECT_EQ(Coins(), coins + 777);
    EXPECT_EQ(CountShown("DialogWindow") + CountShown("TransferReceiveWindow"), 0);
    ASSERT_TRUE(Comes("DialogWindow"));
    ASSERT_TRUE(Goes("Transition"));
    ASSERT_TRUE(Find("DialogWindow")) << "not only for a moment";
    Find("DialogWindow")->Destroy();
    Pass(0.1);
    EXPECT_EQ(Find("TransferReceiveWindow") != nullptr, way == "Top/Leave") << "only in the lobby";
    // The package from the way into the machine was not shown there, so two may come up in turn
    // here.
    while (Object* package = Find("TransferReceiveWindow")) {
      package->Destroy();
      Pass(0.1);
    }
  }
}

// Each opens a window by itself.
TEST_F(AwayTest, WhatComesByItselfOnHisWayIsNotLostWithTheSceneBehindHim) {
  SignIn();
  auto push = [this](std::string_view event) {
    // Makes a list of the one event, which goes in as an argument, so its braces need no doubling.
    Server().Push(Json::Parse(fmt::format("[{}]", event)), "PlayerChannel", Me());
  };
  struct {
    const char* what;
    std::function<void()> come;
    const char* window = "DialogWindow";
    // True for what waits for the lobby; on the way into a game it isn't looked for.
    bool isOfLobby = false;
  } cases[] = {
      {"a removal", [&] { push(R"({"type":"render_leave_club","message":"You are out."})"); }},
      {"a request", [&] { push(R"({"type":"__received_friend_request","friend_request":{"id":5}})"); },
       "FriendRequestPreviewPanel"},
      {"a refusal",
       [&] {
         Server().Add(
             {.on = "friend_requests",
              .answer = 422,
              .body = Json::Parse(R"({"events":[{"type":"render_error","content":"He is busy."}]})")});
         Get<social::FriendService>().SendFriendRequest("7", "hi");
       }},
      {"a lost answer",
       [&] {
         Server().Add({.on = "redemptions", .cut = server::Cut::after});
         Get<account::CurrentUserRedeemCodeInfo>().GetAward("FOX7");
       }},
      {"words to all",
       [&] { push(R"({"type":"user_broadcast","user_id":7,"avatar":"1","content":"ahoy"})"); },
       "Notifications/Stack/Notification", true},
  };
  for (auto& c : cases) {
    Press(R"({"text":"Lucky Harbor"})");
    for (std::string_view way : {"LevelButton", "Top/Leave"}) {
      SCOPED_TRACE(fmt::format("{}, {}", c.what, way));
      for (const char* call : {"game_sessions/enter", "perform"}) Server().Add({.on = call, .late = 1});
      Tap(way);
      // 0.1 and 0.4 seconds are within the second by which the answer is late, so what comes falls
      // into the change of scene.
      Pass(0.1);
      c.come();
      Pass(0.4);
      EXPECT_FALSE(Find(c.window));
      if (c.isOfLobby && way != "Top/Leave") {
        ASSERT_TRUE(Comes("SpinControls"));
        ASSERT_TRUE(Goes("Transition"));
        continue;
      }
      ASSERT_TRUE(Comes(way == "Top/Leave" ? "BottomBar" : "SpinControls"));
      ASSERT_TRUE(Comes(c.window, 5));
      Pass(1);
      ASSERT_TRUE(Find(c.window)) << "not only for a moment";
      while (Object* shown = Find(c.window)) shown->DestroyNow();
      Pass(1);
    }
  }
}

// The answer that leads him there may tell it first.
TEST_F(AwayTest, ANewLevelOnHisWayDoesNotHoldHimBack) {
  SignIn();
  Enter("lucky_harbor");
  // One answer brings both the experience for a new level and the way to the lobby. Were the scene
  // to wait for the level's window, he would not get there.
  Answer("perform", R"({"type":"add_exp","exp":1000000000},{"type":"load_scene","scene":"Lobby"})");
  Tap("Top/Leave");
  ASSERT_TRUE(Comes("BottomBar", 10));
  EXPECT_TRUE(Comes("LevelUpWindow", 5));
}

// The machine knows nothing of it. In a room nobody is there who could throw it.
TEST_F(AwayTest, AGiftThatOvertakesHisWayIntoAGameIsSeenInTheLobbyOrARoom) {
  SignIn();
  const Json gift =
      Json::Parse(fmt::format(R"([{{"type":"render_gift_giving","sender_id":7,"receiver_ids":[{}],
                        "gift_info":{{"name":"gift_rose"}}}}])",
                              Me()));
  for (std::string_view game : {"lucky_harbor", "firefly_camp"}) {
    SCOPED_TRACE(game);
    const bool isRoom = game == "firefly_camp";
    Server().Add({.on = "game_sessions/enter", .late = 1});
    shell::LobbyGameLevelInfo level = Get<shell::GameInfoDataSource>().GetLobbyGameInfo(game)->game_levels[0];
    Get<shell::GameEntranceManager>().Enter(std::string(game), level);
    // 0.3 seconds on, the answer to his entering is still held back, so the gift comes first.
    Pass(0.3);
    Server().Push(gift, "PlayerChannel", Me());
    ASSERT_TRUE(Goes("BottomBar"));
    auto came = Comes("GiftScreenEffect", 5);
    // Shown in the camp, kept back at the machine.
    EXPECT_EQ(static_cast<bool>(came), isRoom) << came.message();
    Get<shell::GameLeaveManager>().Leave();
    ASSERT_TRUE(Comes("BottomBar"));
    // The other way round in the lobby, so that a gift shown in the camp isn't shown again and one
    // kept back isn't lost.
    EXPECT_NE(static_cast<bool>(Comes("GiftScreenEffect", 5)), isRoom);
    ASSERT_TRUE(Goes("GiftScreenEffect"));
    ASSERT_TRUE(Goes("Transition"));
  }
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(AwayTest, OnlyWhoHasFreeSpinsWaitingGoesBackWithoutCoins) {
  auto leave = [this] {
    Get<shell::GameLeaveManager>().Leave();
    ASSERT_TRUE(Comes("BottomBar"));
    ASSERT_TRUE(Goes("Transition"));
  };
  auto winSome = [this] {
    // Held back for 5 seconds, so that the server has the win while the game doesn't know of it
    // when the act goes on.
    Server().Add({.on = "confirm", .late = 5});
    Get<slots::GameManager>().StartBet();
    ASSERT_TRUE(Until([this] { return !Calls("confirm").empty(); }));
  };
  auto startAgain = [this] {
    Kill();
    SignIn();
  };
  struct {
    const char* what;
    std::function<void()> happens;
    bool hasSome;
    const char* game = "treasure_choice";
  } cases[] = {
      {"he leaves them", [&] { winSome(), leave(); }, true},
      {"he has won none", leave, false},
      {"the phone ends the game as he wins them", [&] { winSome(), startAgain(); }, true},
      {"another plays on his phone",
       [&] {
         winSome(), startAgain();
         // The free spins belong to the player before, so they mustn't open the door to another.
         SetPlayer(Get<Preferences>(), "another");
       },
       false},
      {"the server has dropped them, and he has been back",
       [&] {
         winSome(), startAgain();
         // With the server's last result gone, a visit has to make the game forget the spins as
         // well.
         Server().Script(Json::Parse(R"({"kept":"sessions/s2230","set":{"last":null}})"));
         Enter("treasure_choice"), leave();
       },
       false},
      {"he leaves what he has bought",
       [&] { Await(Play(R"({"type":"result","data":{"paid_re_free":true}})")), leave(); }, true},
      {"he leaves a room as he wins them",
       [&] {
         Await(Play(R"({"type":"set_future_results","future_results":[{"events":[
             {"type":"freespin_begin","times":5},{"type":"set_free_spins","free_spins":5,"free_played":0}]}]})"));
         auto& spins = Get<slots::SpinManagerV2>();
         // Allowed by hand, so that the spin can start at once.
         spins.CanSpin.Set(true);
         spins.Spin(), spins.Stop(), leave();
       },
       true, "firefly_camp"},
      {"he leaves them in a room",
       [&] { Await(Play(R"({"type":"set_free_spins","free_spins":5,"free_played":1})")), leave(); }, true,
       "firefly_camp"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    SignIn();
    Do(R"({"do":"server","on":"results","game":"treasure_choice","first":["free"]})");
    Enter(c.game);
    c.happens();
    // Empties his purse in the game alone, so that coins can't be what lets him in.
    Await(Play(R"({"type":"sync_balance_values","coin":0,"box":0})"));
    const auto game = Get<shell::GameInfoDataSource>().GetLobbyGameInfo(c.game);
    Get<shell::GameEntranceManager>().Enter(game->name, game->game_levels[0]);
    // The lobby going away within 5 seconds is the sign that he was let in.
    EXPECT_EQ(static_cast<bool>(Goes("BottomBar", 5)), c.hasSome);
    ForgetAll();
  }
}

TEST_F(AwayTest, AGiftInTheMiddleOfASpinCountsAtOnceAndIsShownInTheLobby) {
  SignIn();
  Enter("lucky_harbor");
  EXPECT_TRUE(Get<slots::GameManager>().StartBet());
  Pass(0.3);
  // Read in the middle of the spin, so that the stake already paid isn't in the difference.
  const int64_t coins = Coins();
  Give();
  Pass(0.1);
  EXPECT_EQ(Coins(), coins + 800'000);
  EXPECT_TRUE(Until([this] { return !Get<slots::GameManager>().IsBetting().Current(); }));
  EXPECT_FALSE(Find("GiftScreenEffect"));
  Server().Add({.on = "perform", .cut = server::Cut::after});  // the answer that brings it is lost
  Tap("Top/Leave");
  ASSERT_TRUE(Comes("GiftScreenEffect"));
  Pass(10);
  EXPECT_FALSE(Find("GiftScreenEffect"));
  ExpectTheServersBalance();
  // A new start mustn't bring the gift a second time.
  SignIn();
  EXPECT_FALSE(Comes("GiftScreenEffect", 3));
}

TEST_F(AwayTest, AGiftIsShownAlsoWhenTheAnswerToHisLeaveAndHisLineAreLostTogether) {
  SignIn();
  Enter("lucky_harbor");
  Give();
  // The server counts him as gone, while his game still shows the machine.
  As(Me(), "PUT game_sessions/s121/perform", {{"perform", "leave"}});  // his game hears nothing of it
  BreakLine();
  ASSERT_TRUE(Until([this] { return HasLine(); }, 10));
  Pass(1);
  // The line is back, but he is still at the machine, so the gift must wait for the lobby.
  EXPECT_FALSE(Find("GiftScreenEffect"));
  Tap("Top/Leave");
  ASSERT_TRUE(Comes("GiftScreenEffect"));
  ASSERT_TRUE(Goes("GiftScreenEffect"));
  BreakLine();
  ASSERT_TRUE(Until([this] { return HasLine(); }, 10));
  EXPECT_FALSE(Comes("GiftScreenEffect", 3));
}

// Just when he leaves, neither the machine nor the lobby is there to show them.
TEST_F(AwayTest, GiftsThatComeWhileTheSceneChangesAreShownOneAfterTheOther) {
  SignIn();
  Enter("lucky_harbor");
  Tap("Top/Leave");
  // The server has let him go, while the game hasn't built the lobby yet. Gifts that come now fall
  // between the two.
  ASSERT_TRUE(Until([this] { return ServerKeeps("visit", Me()).Size() == 0; }));
  EXPECT_FALSE(Find("BottomBar"));
  Give();
  As(octavia, "POST gifts/send_to_user", {{"id", 13}, {"user_id", Me()}});
  for (int gift = 0; gift < 2; ++gift) {
    SCOPED_TRACE(gift);
    ASSERT_TRUE(Comes("GiftScreenEffect"));
    // The second waits until the first is gone and doesn't lie beside it.
    EXPECT_EQ(CountShown("GiftScreenEffect"), 1);
    Find("GiftScreenEffect")->Destroy();
    Pass(0);
  }
  Pass(1);
  EXPECT_FALSE(Find("GiftScreenEffect"));
  ExpectTheServersBalance();

  // The same gap at the start: the channel is heard before the top bar is there.
  Start();
  ASSERT_TRUE(Until([&] { return Listens(); }));
  EXPECT_FALSE(Find("TopBar"));
  Give();
  EXPECT_TRUE(Comes("GiftScreenEffect"));
  ExpectTheServersBalance();
}

TEST_F(AwayTest, HoweverOftenHisLineIsClosedHeIsNeitherSignedOutNorHammersTheServer) {
  SignIn();
  Tap("Baccarat");
  Pass(0.02);
  CloseLine();  // while the table opens
  ASSERT_TRUE(Comes("TrayChip"));
  // Twenty closings, each after the line has come back, must end in neither a sign-out nor a
  // dialog.
  for (int times = 0; times < 20; ++times) {
    SCOPED_TRACE(times);
    ASSERT_TRUE(Until([this] { return HasLine(); }, 15));
    CloseLine();
  }
  EXPECT_TRUE(Goes("Reconnecting"));
  EXPECT_FALSE(Find("DialogWindow"));

  int lines = 0;
  // Closes the line as soon as the room is heard. Reaching 30 within 30 seconds would mean a new
  // line every second, so the game has to wait between its tries; more than one shows that it does
  // go on trying.
  auto isHammering = [&] {
    if (Listens("RoomChannel")) ++lines, Server().CloseCable(Me());
    return lines == 30;
  };
  EXPECT_FALSE(Until(isHammering, 30));
  EXPECT_GT(lines, 1);
  EXPECT_TRUE(Goes("Reconnecting"));
  EXPECT_FALSE(Find("DialogWindow"));
}

TEST_F(AwayTest, WhoWasOnceRefusedTheChannelHearsAgainAfterHisNextStep) {
  Start();
  // A refusal for one time: the channel isn't heard until entering a game asks for it again.
  Server().Add({.on = "PlayerChannel", .answer = 403});
  ASSERT_TRUE(Comes("TopBar"));
  EXPECT_FALSE(Listens());
  Pass(3);
  Enter("lucky_harbor");
  EXPECT_TRUE(Until([this] { return Listens(); }, 5));
}

// As after a restart with an older database.
TEST_F(AwayTest, WhomTheServerDoesNotKnowAnyMoreStartsAnew) {
  SignIn();
  Server().Act(server::nobody, [](server::Casino& casino) {
    // SharedNames gives the names without the prefix, so it is put back before forgetting. With no
    // key left, the next call is one of an unknown player.
    for (const std::string& key : casino.SharedNames("keys/api/")) casino.ForgetShared("keys/api/" + key);
  });
  Tap("Awards");
  ASSERT_TRUE(Until([this] { return Shows("You are no longer signed in. Please start the game again."); }));
  Pass(1);
  Tap("DialogWindow/Panel/Buttons/Ok");
  ASSERT_TRUE(Comes("TopBar"));
  Pass(3);
  EXPECT_FALSE(Find("DialogWindow"));
}

// The server may have less of him than he sees, and knows rules that his game doesn't.
TEST_F(AwayTest, ARefusalSaysWhy) {
  SignIn();
  // An expansion that runs far into the future is what makes the server refuse another slot.
  Do(R"({"do":"server","kept":"video_storage","set":{"expand_until":99999999999}})");
  auto become = [this](int64_t money) {
    const Json balance = Json::Object({{"coin", money}, {"gem", money}, {"box", 0}, {"chip", 0}});
    // Changes the server's side without telling the game. The same amount stands for coins and
    // gems, so one call serves both kinds of poverty.
    Server().Script(Json::Object({{"kept", "player"}, {"set", Json::Object({{"balance", balance}})}}));
  };
  struct {
    const char* what;
    std::function<void()> act;
    std::string why;
    bool isPoor = false;
  } cases[] = {
      {"a treat", [this] { Get<social::GiftManager>().SendGift({.Id = 1, .CoinPrize = 200}, felix); },
       core::Localized("out_of_coins_desc"), true},
      {"a treat for gems", [this] { Get<social::GiftManager>().SendGift({.Id = 5, .GemPrize = 2}, felix); },
       core::Localized("Dialog/out_of_gems_desc"), true},
      {"a club's name", [this] { Get<club::CreateClubManager>().Create(std::string(41, 'x'), {}); },
       "That is too long. Please shorten it."},
      {"a slot for replays", [this] { Get<video::VideoUploadedManager>().BuyStorage(); },
       "More space is on its way"},
      {"what a server refuses without a word",
       [this] {
         Answer("friend_requests", "", 403);
         Get<social::FriendService>().SendFriendRequest("7", "hi");
       },
       core::Localized("refused")},
      {"a private club that says nothing either",
       [this] {
         Answer("club_requests", "", 403);
         Get<club::ClubService>().SendJoinRequestAsync(3).Forget();
       },
       core::Localized("refused")},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    become(1'000'000);
    // Tells the game of the million. A poor case then loses it on the server alone, so the game
    // still sees 1000000, lets him act, and the refusal comes from the server.
    Server().Script(Json::Parse(R"({"on":"balance"})"));
    Pass(0.5);
    if (c.isPoor) become(0);
    c.act();
    EXPECT_TRUE(Until([&] { return Shows(c.why); }, 5));
    Pass(0.6);
    // Cancel where there is a choice, so that he doesn't follow an offer to buy.
    Tap(Find("Buttons/Cancel") ? "Buttons/Cancel" : "Buttons/Ok");
    Pass(0.6);
    // After the refusal his game must show what the server has, for a poor case 0 in place of the
    // million.
    ExpectTheServersBalance();
  }
}

TEST_F(AwayTest, WhoeverFoundsAGroupAfterTheFounderCanEndItAtOnce) {
  SignIn();
  const Json made = As(felix, "POST conversations", {{"user_ids", fmt::format("[{},8,9]", Me())}})[size_t{0}];
  const std::string group = made["conversations"][size_t{0}]["id"].Text();
  Tap(R"({"component":"social.SocialCenterEntrance","path":"Friends"})");
  ASSERT_TRUE(Comes("Members"));
  Pass(1);
  Tap("Manage");
  ASSERT_TRUE(Comes("ChatManageWindow"));
  // Felix founded the group, so it isn't the player's to end.
  EXPECT_FALSE(Find("Buttons/Dismiss"));
  As(felix, "PUT conversations/" + group + "/leave");
  Pass(0.5);
  // The window stays open all the while, so the button has to appear by itself.
  EXPECT_TRUE(Find("Buttons/Dismiss"));
  // When the others have gone, no names are left to make a title of.
  for (int64_t other : {frog, octavia}) As(other, "PUT conversations/" + group + "/leave");
  Pass(0.5);
  EXPECT_EQ(Get<social::ChatManager>().CurrentChat().Current()->Title().Current(), "Group");
}

}  // namespace
}  // namespace tidewheel
