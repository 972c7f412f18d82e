#include "engine/controls/typing/input_field.h"
#include "engine/ui/layout/layout.h"
#include "engine/video/video_player.h"
#include "server/base/features.h"
#include "server/giving/announcements.h"
#include "server/videos/videos.h"
#include "social/broadcasts/broadcast_manager.h"
#include "social/broadcasts/broadcast_message_runner.h"
#include "tests/social/giving.h"

namespace tidewheel::social {
namespace {

class BroadcastsTest : public Giving<WholeGameTest> {
 protected:
  BroadcastManager& Manager() { return Get<BroadcastManager>(); }
  InputField& Field() { return *Find("SendDialog/Field")->Get<InputField>(); }

  void OpenBox() {
    Press("Broadcasts/Entrance");
    Pass(1);
  }

  void Write(const std::string& text) {
    if (!Find("SendDialog")) Tap("MessageBox/Write");
    Field().SetText(text);
    Press("SendDialog/Send");
  }

  static std::string Smiles(int count) { return count == 0 ? "" : "😀" + Smiles(count - 1); }

  void Roll(std::string_view messages) {
    Await(Play(fmt::format(R"({{"type":"rolling_notifications","messages":[{}]}})", messages)));
  }

  std::string Passing() {
    std::string all;
    if (Object* messages = Find("Strip/Messages")) {
      for (Text* each : messages->GetAllInChildren<Text>()) all += each->GetText();
    }
    return all;
  }
};

TEST_F(BroadcastsTest, AFilmThatIsGoneIsNoLongerAnnounced) {
  SignInWith(0, 0);
  OpenBox();
  const size_t before = Manager().SystemHistoryMessages().Current().size();
  ASSERT_GT(before, 0);
  Server().Act(Me(), [](server::Casino& casino) {
    server::WithdrawVideo(casino, server::AllVideos(casino).front()["id"]);
  });
  Pass(1);
  EXPECT_EQ(Manager().SystemHistoryMessages().Current().size(), before - 1);
}

TEST_F(BroadcastsTest, PostingCostsGemsOnlyWhenItIsDone) {
  SignInWith(0, 150);
  OpenBox();
  for (auto [text, said] : {std::pair(Smiles(14), "26 characters at most"), {" 　", "Write something"}}) {
    Write(text);
    EXPECT_THAT(ConfirmDialog(), HasSubstr(said));
  }

  Server().Add({.on = "notifications", .delay = 1, .answer = 422});
  Write(" " + Smiles(13) + " ");
  Press("GemCostHintDialog/Panel/Content/Buttons/Ok");
  EXPECT_EQ(Shown().second, 50);
  Pass(2);
  if (Find("DialogWindow")) ConfirmDialog();
  EXPECT_EQ(Shown().second, 150);
  EXPECT_EQ(Field().GetText(), " " + Smiles(13) + " ");

  Tap("SendDialog/Send");
  Press("Content/Never");
  Tap("Content/Buttons/Cancel");
  Pass(1);
  EXPECT_EQ(Shown().second, 150);
  Tap("SendDialog/Send");
  ASSERT_TRUE(Comes("Notification", 2));
  EXPECT_EQ(TextOf("Notification/Text"), Smiles(13));
  EXPECT_TRUE(Goes("SendDialog", 1));
  EXPECT_EQ(Shown().second, 50);
  EXPECT_EQ(Booked(), Shown());

  const size_t calls = Calls("notifications").size();
  Write("more");
  EXPECT_TRUE(Comes("DialogWindow", 2));
  EXPECT_EQ(Calls("notifications").size(), calls);
  EXPECT_EQ(Shown().second, 50);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(BroadcastsTest, HeIsAskedAgainWhenThePriceRisesMeanwhile) {
  SignInWith(0, 300);
  OpenBox();
  Write("hi");
  ASSERT_TRUE(Comes("GemCostHintDialog"));
  Await(Play(R"({"type":"sync_notification_config","personal_notification_gem":150})"));
  Press("GemCostHintDialog/Panel/Content/Buttons/Ok");
  Pass(1);
  EXPECT_THAT(Calls("notifications"), testing::Not(testing::Contains(HasSubstr("POST"))));
  EXPECT_EQ(Shown().second, 300);
  Press("GemCostHintDialog/Panel/Content/Buttons/Ok");
  EXPECT_EQ(Shown().second, 150);
}

TEST_F(BroadcastsTest, OneWhoseAnswerIsLostIsNotPostedAgain) {
  SignInWith(0, 300);
  Get<account::BroadcastSettings>().SetNotifyGemCost(false);
  Server().Add({.on = "notifications", .cut = server::Cut::after});
  EXPECT_FALSE(Await(Manager().PostUserBroadcastMessageAsync("hi")));
  EXPECT_EQ(Booked().second, 200);
}

TEST_F(BroadcastsTest, ItPopsUpAndIsUnreadUntilSeenInTheBox) {
  SignIn();
  OpenBox();
  Tap("UserTab");
  Tap("MessageBox/Close");
  Pass(1);
  EXPECT_FALSE(Find("Broadcasts/Entrance/Unread"));

  As(felix, "POST notifications", R"({"content":"<b>hi"})");
  As(octavia, "POST notifications", R"({"content":"salut"})");
  Pass(4.9);
  EXPECT_TRUE(Shows("<b>hi") && Shows("salut"));
  EXPECT_TRUE(Goes("Notification", 0.6));
  EXPECT_TRUE(Find("Broadcasts/Entrance/Unread"));
  OpenBox();
  EXPECT_TRUE(Shows("[Felix]: <b>hi"));
  EXPECT_FALSE(Find("Broadcasts/Entrance/Unread"));

  Tap("SystemTab");
  Get<account::BroadcastSettings>().SetUserBroadcastEnabled(false);
  As(felix, "POST notifications", R"({"content":"again"})");
  EXPECT_FALSE(Comes("Notification", 1));
  EXPECT_TRUE(Find("UserTab/Dot") && !Find("SystemTab/Dot"));
  Tap("UserTab");
  EXPECT_TRUE(Goes("UserTab/Dot", 1));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(BroadcastsTest, HistoriesKeepTheirLength) {
  SignIn();
  Pass(1);
  std::string history = R"({"type":"other","message":7})";
  for (int i = 0; i < 30; ++i) history += fmt::format(R"(,{{"type":"broadcast","user_id":{}}})", i);
  Await(Play(R"({"type":"init_history_notifications","notifications":[)" + history + "]}"));
  Await(Play(R"({"type":"broadcast","user_id":5000000000})"));
  for (int i = 0; i < 22; ++i) Await(Play(fmt::format(R"({{"type":"user_broadcast","user_id":{}}})", i)));
  Pass(5.1);
  auto extent = [](const BroadcastHistory& list) {
    return std::tuple(list.Count().Current(), list.Current().front()->UserId, list.Current().back()->UserId);
  };
  EXPECT_EQ(extent(Manager().SystemHistoryMessages()), std::tuple(30, 1, 5'000'000'000));
  EXPECT_EQ(extent(Manager().UserHistoryMessages()), std::tuple(20, 2, 21));
}

TEST_F(BroadcastsTest, AThumbnailIsNoFileOfThisDevice) {
  SignIn();
  Pass(1);
  Await(Play(R"({"type":"broadcast","user_id":7,"video":{"url":"","thumbnail":"file:///etc/hostname"}})"));
  Pass(5.1);
  EXPECT_EQ(Manager().SystemHistoryMessages().Current().back()->Video->Thumbnail, "");
}

TEST_F(BroadcastsTest, WhatAHistoryBringsTooIsListedOnce) {
  SignIn();
  Pass(1);
  const std::string news = R"({"type":"broadcast","user_id":7,"avatar":"felix","message":{"en":"news"}})",
                    history = R"({"type":"init_history_notifications","notifications":[)" + news + "]}";
  for (const auto& [first, second] : {std::pair(news, history), {history, news}}) {
    Await(Play(R"({"type":"init_history_notifications"})"));
    Await(Play(first));
    Await(Play(second));
    Pass(5.1);
    EXPECT_EQ(Manager().SystemHistoryMessages().Current().size(), 1u);
    EXPECT_TRUE(Shows("news"));
  }
}

TEST_F(BroadcastsTest, AHistoryThatIsOlderThanAMessageDoesNotTakeItAway) {
  SignIn();
  Server().Add({.on = "notifications", .late = 1});
  BreakLine();
  ASSERT_TRUE(Until([&] { return Calls("notifications").size() == 2; }));
  Pass(0.1);
  As(felix, "POST notifications", R"({"content":"hi"})");
  Pass(2);
  EXPECT_EQ(Manager().UserHistoryMessages().Current().back()->Content, "hi");
}

TEST_F(BroadcastsTest, AFailedHistoryCanBeAskedForAgainAndItsVideoPlays) {
  Start();
  Server().Add({.on = "notifications", .times = 2, .answer = 403});
  ASSERT_TRUE(Comes("Broadcasts/Entrance"));
  Pass(3);
  OpenBox();
  Press("System/Status/Failed/Retry");
  Press(R"({"path":"Row/Video","index":0})");
  auto film = [] { return World::Get().ActiveScene().FindFirst<VideoPlayer>(); };
  EXPECT_TRUE(Until([&] { return film() && film()->Position() > 1; }, 10));
}

TEST_F(BroadcastsTest, NobodyHasToWaitForWhatHeMissedWhileHisLineWasBroken) {
  SignIn();
  Server().Add({.on = "notifications", .delay = 10});
  Server().BreakCable();
  ASSERT_TRUE(Until([&] { return Calls("notifications").size() == 2; }));
  EXPECT_FALSE(Get<net::SystemStatus>().IsBusy().First().Value());
}

TEST_F(BroadcastsTest, WhoseLineWasBrokenReadsNoErrorOfWhatTheGameAsksByItselfThen) {
  SignIn();
  const std::vector<std::string> asked{"notifications", "friends_info", "conversations"};
  for (const std::string& each : asked) Server().Add({.on = each, .answer = 500});
  Server().BreakCable();
  for (const std::string& each : asked) ASSERT_TRUE(Until([&] { return Calls(each).size() == 2; })) << each;
  Pass(1);
  EXPECT_FALSE(Find("DialogWindow"));
}

TEST_F(BroadcastsTest, AHistoryThatHasWaitedButMayBeTheNewestIsAskedForAgain) {
  SignIn();
  Pass(1);
  const size_t before = Calls("notifications").size();
  const net::Booking waiting, later;
  waiting.Send();
  later.Send();
  waiting.End();
  later.End();
  for (const net::Booking* each : {&later, &waiting})
    each->Do([this] { Play(R"({"type":"init_history_notifications"})").Forget(); });
  Pass(1);
  EXPECT_EQ(Calls("notifications").size(), before + 1);
}

TEST_F(BroadcastsTest, AServerThatTellsMoreBehindEachAnswerIsAskedEverMoreRarely) {
  for (auto [call, told] : {std::pair("notifications", "init_history_notifications"),
                            {"account/friends_info", "render_friends_list"},
                            {"conversations", "render_conversations"}}) {
    SignIn();
    const Json answer = Server().Ask(Me(), fmt::format("GET {}", call)),
               more = answer["events"][size_t{0}].Copy();
    more.Set("type", told);
    answer["events"].Append(more);
    Server().Add({.on = call, .times = 100, .answer = 200, .body = answer});
    const size_t before = Calls(call).size();
    size_t answered = before;
    BreakLine();
    auto isAskedOften = [&] {
      if (std::exchange(answered, Calls(call).size()) < Calls(call).size())
        Server().Push(Json::Array({more}), "PlayerChannel", Me());
      return answered > before + 10;
    };
    EXPECT_FALSE(Until(isAskedOften, 30)) << call;
    EXPECT_GT(answered, before);
  }
}

TEST_F(BroadcastsTest, AGreatWinIsToldToAll) {
  SignIn();
  ASSERT_TRUE(Goes("Strip", 10));
  for (int win : {199'000, 250'000}) {
    Server().Act(felix, [win](server::Casino& casino) {
      casino.features.Tell(server::Moment::played, casino,
                           {.about = Json::Object({{"bet", 1000}, {"win", win}})});
    });
  }
  Pass(1);
  EXPECT_EQ(Passing(), "Felix has just won 250 times the bet!");
  EXPECT_FALSE(Comes("Notification", 3.5));
  ASSERT_TRUE(Comes("Notification", 1));
  EXPECT_FALSE(Find("Notification/Video"));
  Press("Notification/Avatar");
  EXPECT_TRUE(Comes("Friendship", 2));
}

TEST_F(BroadcastsTest, TheHouseWelcomesAndHasNewsOnlyWhileHeIsInTheLobby) {
  SignIn();
  EXPECT_THAT(Passing(), HasSubstr("Welcome aboard, Marina!"));
  EXPECT_TRUE(Find("Item/Official"));
  EXPECT_TRUE(Until([&] { return Passing() == "Felix has just won 214 times the bet!"; }, 45));

  Enter("lucky_harbor");
  Pass(45);
  EXPECT_FALSE(Get<BroadcastMessageRunnerMgr>().IsAnyDue());
}

TEST_F(BroadcastsTest, TheTickerLetsOfficialMessagesPassFirst) {
  SignIn();
  ASSERT_TRUE(Goes("Strip", 10));
  Find("Ticker")->SetSize({1000, 32});
  Roll(R"({"en":"a"},{"en":"b"},{"en":"T","type":"trumpet"},{"en":"c"},{"en":"d"},{"en":"e"})");
  ASSERT_TRUE(Until([&] { return Passing() == "T"; }, 1));
  Find("Messages/Item")->Add<LayoutItem>().SetWantedSize({500, 32});
  EXPECT_TRUE(Find("Item/Official"));
  Pass(5.95);
  EXPECT_EQ(Passing(), "T");
  Pass(0.2);
  EXPECT_EQ(Passing(), "abcde");
  EXPECT_FALSE(Find("Item/Official"));
  EXPECT_TRUE(Goes("Strip", 10));

  // Hidden in the first frames of a pass, it runs again later.
  Object& ticker = *Find("Ticker");
  Play(R"({"type":"rolling_notifications","messages":[{"en":"f"}]})").Forget();
  ticker.SetActive(false);
  Roll(R"({"en":"g"})");
  Pass(1);
  ticker.SetActive(true);
  Pass(1);
  EXPECT_EQ(Passing(), "fg");
  EXPECT_TRUE(Goes("Strip", 10));

  Get<account::BroadcastSettings>().SetSystemBroadcastEnabled(false);
  Roll(R"({"en":"h"})");
  Get<account::BroadcastSettings>().SetSystemBroadcastEnabled(true);
  Roll(R"({"en":"i"})");
  Pass(1);
  EXPECT_EQ(Passing(), "i");
}

using SpoiledBroadcastsTest = Giving<SpoiledAnswersTest>;

TEST_F(SpoiledBroadcastsTest, NoAnswerTrapsThePlayer) {
  Try({.path = "notifications",
       .holding = "content=",
       .act =
           [this] {
             Endow(marina, 1000, 100);
             Await(Play(R"({"type":"sync_balance_values","coin":1000,"gem":100})"));
             Get<BroadcastManager>().PostUserBroadcastMessageAsync("hi").Forget();
             Press("GemCostHintDialog/Panel/Content/Buttons/Ok");
           },
       .needsSignIn = true});
  // The lobby asks for the history by itself.
  Try({.path = "notifications", .act = [this] { Reboot(); }});
}

}  // namespace
}  // namespace tidewheel::social
