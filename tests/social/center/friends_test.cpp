#include "account/people/user_profile_window_factory.h"
#include "engine/lists/recycling_list.h"
#include "shell/lobby/lobby_chat_entrance.h"
#include "slots/room/neighbours.h"
#include "social/friends/friend_views.h"
#include "tests/social/center/social.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::social {
namespace {

using FriendsTest = SocialTest;

TEST_F(FriendsTest, AskingFromAProfile) {
  SignIn();
  Get<account::UserProfileWindowFactory>().Create(felix);
  Settle("Friendship/Ask");
  Tap("Friendship/Ask");
  Settle("FriendRequestSendPanel");
  for (int length : {51, 50}) {
    Field("Content/Field").SetText(std::string(length, 'x'));
    Tap("Content/Buttons/Ok");
    if (length > 50) TapOk();
  }
  Pass(1);
  EXPECT_EQ(Calls("friend_requests").size(), 1);
  EXPECT_EQ(TextOf("Friendship/Ask/Label"), "Request sent");
  EXPECT_FALSE(Find("Friendship/Ask")->Get<Button>()->IsInteractable());

  As(felix, "PUT friend_requests/1/accept");
  EXPECT_TRUE(Comes("Friendship/Chat", 1));
  Get<account::IFriends>().Unfriend(felix);
  Settle("Friendship/Ask");
  EXPECT_TRUE(Find("Friendship/Ask")->Get<Button>()->IsInteractable());
  EXPECT_EQ(As(felix, "GET friendships")[size_t{0}]["friends"].Size(), 0);
}

TEST_F(FriendsTest, WhoAsksHimWhoHasAskedHasAFriendAlsoWhenTheAnswerIsLost) {
  SignIn();
  Asks(felix, Me());
  Server().Add({.on = "friend_requests", .cut = server::Cut::after});
  Get<FriendService>().SendFriendRequest(std::to_string(felix), "");
  Pass(1);
  EXPECT_TRUE(Get<FriendManager>().IsFriend(felix));
}

TEST_F(FriendsTest, AnsweringRequests) {
  SignIn();
  for (auto [asker, button] : {std::pair(felix, "Close"), {frog, "Close"}, {octavia, "Content/Buttons/Ok"}}) {
    Asks(asker, Me());
    Settle("FriendRequestPreviewPanel");
    EXPECT_EQ(TextOf("Content/Remark"), "<b>hi");
    Tap(std::string("FriendRequestPreviewPanel/Panel/") + button);
    Pass(1);
  }
  auto requests = [&] {
    std::string all;
    for (const FriendRequest& each : Get<FriendManager>().ReceivedFriendRequests().Current()) {
      all += fmt::format("{}:{} ", each.FriendInfo.Id, each.Status);
    }
    return all;
  };
  EXPECT_EQ(requests(), "8:pending 7:pending 9:accepted ");

  OpenCenter();
  Tap("FriendTab");
  Settle("Requests/List");
  Tap(R"({"path":"Row/Decline","index":0})");
  Pass(1);
  // The answer is lost, and the call repeated.
  Server().Add({.on = "accept", .cut = server::Cut::after});
  Tap("Row/Accept");
  Pass(2);
  EXPECT_EQ(requests(), "9:accepted 8:rejected 7:accepted ");
  EXPECT_TRUE(Shows("Declined"));
  EXPECT_FALSE(Find("Column/Asked"));
  EXPECT_EQ(Get<FriendManager>().FriendRepo().Count().Current(), 2);

  // The one who is shown stays so when the list comes anew, and goes with the friendship.
  Tap(R"({"path":"Friends/List/Content/Row/Name","text":"Felix"})");
  Befriend(leonora);
  Pass(1);
  EXPECT_EQ(TextOf("Friend/Uid"), "UID: 7");
  As(felix, "DELETE friendships", {{"user_id", Me()}});
  EXPECT_TRUE(Goes("Friend/Uid", 1));
}

// Each answer comes when it is no longer so, and for longer than the game asks in a row.
TEST_F(FriendsTest, WhoComesAndGoesAgainAndAgainIsGoneInTheEnd) {
  SignIn();
  Pass(3);
  for (int times = 0; times < 8; ++times) {
    const Json request = Asks(frog, Me());
    Pass(0.05);
    Server().Add({.on = "accept", .late = 0.3});
    Get<FriendService>().Accept(request["id"].Integer());
    Pass(0.15);
    As(frog, "DELETE friendships", {{"user_id", Me()}});
    Pass(0.5);
  }
  Pass(30);
  EXPECT_FALSE(Get<FriendManager>().IsFriend(frog));
}

TEST_F(FriendsTest, WhoLeavesWhileTheListIsOnItsWayAgainIsGone) {
  SignIn();
  for (int64_t each : {felix, frog}) Befriend(each);
  Pass(3);
  Server().Add({.on = "friends_info", .times = 2, .late = 1});
  Get<FriendManager>().Renew();
  Pass(0.5);
  for (int64_t each : {felix, frog}) {
    As(each, "DELETE friendships", {{"user_id", Me()}});
    Pass(1);
  }
  Pass(10);
  EXPECT_THAT(Get<FriendManager>().FriendRepo().Current(), IsEmpty());
}

// The call is sent again, and refused, since it is done already.
TEST_F(FriendsTest, WhomHeHasLeftIsGoneThoughTheAnswerIsLost) {
  WriteContent("server/strict.json", "true");
  SignIn();
  Befriend(felix);
  Pass(3);
  Server().Add({.on = "friendships", .cut = server::Cut::after});
  Get<FriendManager>().Unfriend(felix);
  Pass(5);
  EXPECT_FALSE(Get<FriendManager>().IsFriend(felix));
}

TEST_F(FriendsTest, RequestsOfOneSecondStandAsBeforeAfterANewStart) {
  SignIn();
  const Json first = Asks(felix, Me()), second = Asks(frog, Me());
  ASSERT_EQ(first["time"], second["time"]);
  auto ids = [&] {
    std::vector<int64_t> all;
    for (const FriendRequest& each : Get<FriendManager>().ReceivedFriendRequests().Current())
      all.push_back(each.RequestId);
    return all;
  };
  for (const Json& each : {first, second}) {
    Get<FriendService>().Accept(each["id"].Integer());
    Pass(1);
  }
  const std::vector<int64_t> before = ids();
  SignIn();
  Pass(1);
  EXPECT_EQ(ids(), before);
}

TEST_F(FriendsTest, WhoIsAskedWhileHisGameStillOpensItsLineSeesIt) {
  Start();
  Server().Add({.on = "cable", .delay = 5});
  auto& friends = Get<FriendManager>();
  ASSERT_TRUE(Until([&] { return friends.IsDataReady().Current(); }, 4));
  Asks(felix, Me());
  EXPECT_TRUE(Until([&] { return friends.TotalUnhandledDataCount().Current() == 1; }, 10));
}

// Answers and messages overtake each other.
TEST_F(FriendsTest, WhatIsToldLastMayBeOld) {
  SignIn();
  auto& friends = Get<FriendManager>();

  // The list that he has asked for is older than a request.
  Server().Add({.on = "friends_info", .late = 1});
  friends.Renew();
  Pass(0.1);
  const Json request = Asks(felix, Me());
  Pass(3);
  EXPECT_EQ(friends.TotalUnhandledDataCount().Current(), 1);

  // The lists that somebody's answer has brought are older than his own.
  const Json old = As(Me(), "GET account/friends_info")[size_t{0}].Copy();
  Get<FriendService>().Accept(request["id"].Integer());
  Pass(0.5);
  old.Set("type", "render_friends_list");
  Play(old.Write()).Forget();
  old.Set("type", "render_friend_requests");
  Play(old.Write()).Forget();
  Pass(1);
  EXPECT_TRUE(friends.IsFriend(felix));
  EXPECT_EQ(friends.TotalUnhandledDataCount().Current(), 0);

  // The answer to his request is older than that it was accepted.
  Server().Add({.on = "friend_requests", .late = 1});
  Get<FriendService>().SendFriendRequest("8", "");
  Pass(0.1);
  As(frog, "PUT friend_requests/2/accept");
  Pass(3);
  EXPECT_TRUE(friends.IsFriend(frog));
  EXPECT_FALSE(friends.IsAsked(frog));
}

// What he hasn't heard of comes with the whole list, which is told again after a break of his line.
TEST_F(FriendsTest, WhoLooksThroughHisFriendsStaysWhereHeIs) {
  SignIn();
  std::vector<int64_t> others;
  for (int i = 0; i < 30; ++i) Befriend(others.emplace_back(Server().Admit("device" + std::to_string(i))));
  OpenCenter();
  Tap("FriendTab");
  auto& list = *Find("Friends/List")->Get<RecyclingList>();
  list.ScrollToCell(12);
  Pass(1);
  auto names = [this] {
    std::vector<std::string> all;
    for (const FriendInfo& each : Get<FriendManager>().FriendRepo().Current()) all.push_back(each.Nickname);
    return all;
  };
  const std::string seen = names()[14], renamed = names()[15];
  auto place = [&] {
    const std::vector<std::string> all = names();
    return list.StartOf(static_cast<int>(std::ranges::find(all, seen) - all.begin())) - list.Position();
  };
  const float before = place();
  Tap(fmt::format(R"({{"path":"Row/Name","text":"{}"}})", renamed));

  BreakLine();
  As(others[3], "DELETE friendships", {{"user_id", Me()}});
  As(others[15], fmt::format("PUT users/{}", others[15]), {{"nickname", "Marlene"}});
  Befriend(felix);
  ASSERT_TRUE(Until([&] { return names().back() == "Felix"; }));
  Pass(1);
  EXPECT_NEAR(place(), before, 1);
  EXPECT_TRUE(Find(R"({"path":"Row/Name","text":"Marlene"})"));
  EXPECT_EQ(TextOf("Main/Friend/Name"), "Marlene");
  const std::vector<std::string> told = names();
  SignIn();
  EXPECT_EQ(names(), told) << "a fresh start shows the same";
}

TEST_F(FriendsTest, TheFriendshipWindowWaitsForItsEvent) {
  WriteContent("lobby/entrances/friends.template.json", R"({"template": "social/friends/entrance"})");
  Start();
  Answer("friends_info", "");
  Settle("FriendshipEntrance");
  ASSERT_TRUE(Goes("Transition"));
  EXPECT_EQ(TextOf("FriendshipEntrance/Label"), "loading");
  Tap("FriendshipEntrance");
  Pass(1);
  EXPECT_EQ(TextOf("FriendshipEntrance/Label"), "Friends");
  Tap("FriendshipEntrance");
  Settle("FriendshipWindow");
  EXPECT_TRUE(Find("Pane/Friends/Status/Empty") && !Find("Pane/Requests"));
  Tap("RequestsTab");
  EXPECT_TRUE(!Find("Pane/Friends") && Find("Pane/Requests"));

  Tap("AddFriend/Add");
  Type("AddFriend/Field", "7");
  Tap("AddFriend/Add");
  Pass(1);
  EXPECT_THAT(Calls("friend_requests"), ElementsAre(EndsWith(R"({"user_id":"7","remark":"Hello"})")));
}

TEST_F(FriendsTest, OnlyWhoHasTappedReadsThatTheyDidNotCome) {
  WriteContent("lobby/entrances/friends.template.json", R"({"template": "social/friends/entrance"})");
  Start();
  Server().Add({.on = "friends_info", .times = 99, .answer = 500});
  Settle("FriendshipEntrance");
  ASSERT_TRUE(Goes("Transition"));
  Pass(1);
  EXPECT_FALSE(Find("DialogWindow"));
  Tap("FriendshipEntrance");
  EXPECT_TRUE(Comes("DialogWindow"));
}

TEST_F(FriendsTest, PickingOneOrNone) {
  SignIn();
  for (int64_t each : {felix, octavia}) Befriend(each);
  for (auto [tap, chosen] :
       {std::pair(R"({"text":"Octavia"})", std::optional(octavia)), {"Panel/Close", {}}}) {
    auto choice = Get<slots::IFriendSelector>().SelectFriendAsync();
    Settle("SingleSelectFriendWindow");
    Tap(tap);
    EXPECT_EQ(Await(choice), chosen);
  }
}

TEST_F(FriendsTest, WhoIsBlockedIsRefused) {
  SignIn();
  const std::string path = Writes(felix, {"hello"}), group = Group(felix, {frog});
  As(Me(), "POST users/7/block");
  EXPECT_THROW(Asks(felix, Me()), server::Refusal);
  EXPECT_THROW(As(felix, "POST " + path + "/messages", {{"content", "again"}}), server::Refusal);
  EXPECT_THROW(As(felix, "PUT " + group + "/invite", {{"user_ids", Json::Array({Me()})}}), server::Refusal);
  EXPECT_THROW(As(frog, "GET " + path), server::Refusal);
  EXPECT_THROW(As(frog, "DELETE " + group), server::Refusal);
}

using HouseTest = WholeGameTest;

TEST_F(HouseTest, ItsPeopleAskAcceptAndAnswer) {
  SignIn();
  auto& friends = Get<FriendManager>();
  auto& chats = Get<ChatManager>();
  ASSERT_EQ(friends.TotalUnhandledDataCount().Current(), 1);
  Get<FriendService>().SendFriendRequest("8", "");
  ASSERT_TRUE(
      Until([&] { return friends.IsFriend(8) && chats.TotalUnhandledDataCount().Current() == 1; }, 10));
  chats.CurrentChat().Current()->PostMessage("hello");
  EXPECT_TRUE(Until([&] { return chats.TotalUnhandledDataCount().Current() == 2; }, 10));

  const char* request = R"({"text":"Octavia would like to be your friend"})";
  Enter("lucky_harbor");
  EXPECT_FALSE(Comes(request, 25));
  Tap("Leave");
  EXPECT_TRUE(Comes(request, 10));
}

TEST_F(SpoiledAnswersTest, OfChatsAndFriends) {
  Try({.path = "conversations/build", .act = [this] {
         Get<shell::IChat>().Open();
         Get<ChatService>().BuildPrivateChat(9).Forget();
       }});
  Try({.path = "friends_info", .act = [this] {
         Get<FriendService>().GetFriendInfo().Forget();
         Get<shell::GameObjectFactory>().ShowTaskAsync<FriendshipWindow>().Forget();
       }});
}

}  // namespace

}  // namespace tidewheel::social
