#include "account/people/user_data_source.h"
#include "core/text/localize_manager.h"
#include "engine/controls/touch/input.h"
#include "engine/lists/recycling_list.h"
#include "engine/task/waits.h"
#include "engine/ui/cameras/camera.h"
#include "engine/ui/graphics/alpha_group.h"
#include "server/room/room.h"
#include "shell/customer_service.h"
#include "social/chat/game_channel_chat.h"
#include "social/conversations/chat_entrance.h"
#include "tests/social/center/social.h"

namespace tidewheel::social {
namespace {

class ChatTest : public SocialTest {
 protected:
  int64_t CountPosts() {
    return std::ranges::count_if(Calls("messages"),
                                 [](const std::string& call) { return call.starts_with("POST"); });
  }
  // With all the older ones, as he scrolls to them.
  size_t CountMessages(Chat& chat) {
    for (int i = 0; i < 4; ++i) {
      chat.FetchMoreMessages();
      Pass(1);
    }
    return chat.Messages().Current().size();
  }
};

TEST_F(ChatTest, TheBadgeCountsWhatWaitsAlsoAfterARefusedLoad) {
  SignIn();
  const std::string path = Writes(felix, {"one", "two", "three"});
  Asks(frog, Me());
  Asks(octavia, Me());
  Start();
  Answer("friends_info", "", 403);
  Settle("TopBar");
  ASSERT_TRUE(Goes("Transition"));
  EXPECT_EQ(TextOf("Friends/Unread/Count"), "3");

  Tap(R"({"component":"social.SocialCenterEntrance","path":"Friends"})");
  Pass(1);
  EXPECT_FALSE(Find("SocialCenterWindow"));
  EXPECT_EQ(TextOf("Friends/Unread/Count"), "5");
  EXPECT_EQ(Calls("friends_info").size(), 2);
  EXPECT_EQ(Calls("conversations").size(), 1);

  OpenCenter();
  EXPECT_THAT(Calls("mark_read"),
              ElementsAre(testing::StartsWith("PUT " + path + R"(/mark_read {"read_to":"3")")));
  EXPECT_EQ(TextOf("Friends/Unread/Count"), "2");

  // What comes while he looks at his friends is still to be read.
  Tap("FriendTab");
  Writes(felix, {"four"});
  Pass(1);
  EXPECT_EQ(TextOf("ChatTab/Unread/Count"), "1");
  EXPECT_EQ(TextOf("FriendTab/Unread/Count"), "2");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ChatTest, ATextThatFailsIsOfferedAgainAndListedOnce) {
  SignIn();
  const std::string path = Writes(felix, {"<b>you?"});
  OpenCenter();
  EXPECT_EQ(TextOf("Incoming/Bubble/Text"), "<b>you?");
  Server().Add({.on = "messages", .delay = 1, .answer = 502});
  Send(" hi\u3000");
  EXPECT_EQ(Listed(), "1:<b>you? -1:hi ");
  EXPECT_TRUE(Comes("Bubble/Sending", 0.5));
  ASSERT_TRUE(Comes("Bubble/Resend", 3));
  EXPECT_EQ(CountPosts(), 1) << "the client doesn't repeat it by itself";
  Answer("messages", "", 403);

  // Nor is it the newest to be marked.
  Writes(felix, {"well?"});
  Pass(1);
  EXPECT_EQ(Current().ReadTo().Current(), 2);
  for (int i = 0; i < 2; ++i) {
    Tap("Bubble/Resend");
    Pass(1);
  }
  EXPECT_FALSE(Find("Bubble/Resend"));
  EXPECT_EQ(Listed(), "1:<b>you? 2:well? 3:hi ");
  EXPECT_THAT(Calls(path + "/messages"), testing::Contains(EndsWith(R"({"content":"hi"})")).Times(3));
}

TEST_F(ChatTest, ATextWhoseAnswerIsLostIsLookedUpBeforeItIsSentAgain) {
  SignIn();
  Writes(felix, {"you?"});
  OpenCenter();
  Server().Add({.on = "messages", .cut = server::Cut::after});
  Send("hi");
  Pass(2);
  EXPECT_EQ(Listed(), "1:you? 2:hi ");
  EXPECT_FALSE(Find("Bubble/Resend") || Find("DialogWindow"));

  Server().Add({.on = "messages", .cut = server::Cut::after});
  Server().Add({.on = "messages", .answer = 500});
  Server().Add({.on = "conversations", .answer = 500});
  Send("hi");
  TapOk();
  EXPECT_EQ(Listed(), "1:you? 2:hi -1:hi ");
  Tap("Bubble/Resend");
  Pass(1);
  EXPECT_EQ(Listed(), "1:you? 2:hi 3:hi ");
  EXPECT_EQ(CountPosts(), 2);

  // Where nobody can tell, it is.
  Server().Add({.on = "messages", .cut = server::Cut::before});
  Server().Add({.on = "messages", .times = 2, .answer = 404});
  Send("ho");
  Pass(1);
  Tap("Bubble/Resend");
  Pass(1);
  EXPECT_EQ(Listed(), "1:you? 2:hi 3:hi 4:ho ");
}

TEST_F(ChatTest, AListThatComesByTheChannelOpensTheWindow) {
  WriteContent("server/strict.json", "true");
  SignIn();
  Writes(felix, {"hello"});
  SignIn();
  OpenCenter();
  EXPECT_EQ(Listed(), "1:hello ");
}

TEST_F(ChatTest, AConversationThatNobodyKnowsIsAskedForOnce) {
  SignIn();
  const char* message =
      R"({"type":"receive_public_chat_message","id":9,"conversation_id":900,"sender_id":7,"content":"boo"})";
  for (int i = 0; i < 3; ++i) {
    Answer("conversations/900", message);
    Await(Play(message));
    Pass(1);
  }
  EXPECT_EQ(Calls("conversations/900").size(), 1);
}

// A conversation in which nothing is said yet is still unknown to the other one.
TEST_F(ChatTest, ANewNameIsSeenAtOnceWhereverItStands) {
  SignIn();
  Befriend(felix);
  Asks(frog, Me());
  Writes(felix, {"hello"});
  Writes(octavia, {});
  Group(felix, {Me(), octavia});
  auto& friends = Get<FriendManager>();
  auto names = [&] {
    std::multiset<std::string> all;
    for (const FriendInfo& each : friends.FriendRepo().Current()) all.insert(each.Nickname);
    for (const FriendRequest& each : friends.ReceivedFriendRequests().Current())
      all.insert(each.FriendInfo.Nickname);
    for (const Ref<Chat>& chat : Chats().ChatRepo().Current()) {
      for (const ChatParticipant& each : chat->Participants().Current())
        all.insert(chat->Title().Current() + ": " + each.Nickname);
    }
    all.insert(Await(Get<account::UserDataSource>().GetBriefInfoAsync("u7"))->nickname);
    return all;
  };
  Pass(1);
  EXPECT_THAT(names(), testing::Contains("Felix").Times(2));
  for (auto [player, name] : {std::pair(felix, "Otter"), {frog, "Newt"}, {octavia, "Owl"}, {Me(), "Heron"}})
    As(player, fmt::format("PUT users/{}", player), {{"nickname", name}});
  Pass(1);
  EXPECT_THAT(names(), ElementsAre("Newt", "Otter", "Otter", "Otter Owl: Heron", "Otter Owl: Otter",
                                   "Otter Owl: Owl", "Otter: Heron", "Otter: Otter"));
}

TEST_F(ChatTest, ATalkThatWasHiddenByABlockComesWithItsTexts) {
  SignIn();
  Writes(felix, {"hello"});
  As(Me(), "POST users/7/block");
  SignIn();
  Pass(1);
  ASSERT_THAT(Chats().ChatRepo().Current(), IsEmpty());
  As(Me(), "DELETE users/7/cancel_block");
  As(felix, "PUT users/7", {{"nickname", "Otter"}});
  Pass(1);
  EXPECT_EQ(Listed(), "1:hello ");
}

TEST_F(ChatTest, AGroupThatHeIsRemovedFromGoes) {
  SignIn();
  Group(felix, {Me(), frog});
  OpenCenter();
  const char* removed = R"({{"type":"kick_multi_chat_ok","conversation_id":{},"user_ids":[{}]}})";
  const int64_t id = Current().ChatId();
  Await(Play(fmt::format(fmt::runtime(removed), id, frog)));
  EXPECT_EQ(Current().Participants().Current().size(), 2u);
  Await(Play(fmt::format(fmt::runtime(removed), id, Me())));
  EXPECT_FALSE(Chats().CurrentChat().Current());
}

TEST_F(ChatTest, ATextThatIsListedBeforeItsAnswerIsLostIsThereOnce) {
  SignIn();
  const std::string path = Writes(felix, {"you?"});
  OpenCenter();
  Server().Add({.on = "messages", .delay = 5, .cut = server::Cut::before});
  Send("hi");
  Pass(0.5);
  As(Me(), "POST " + path + "/messages", {{"content", "hi"}});  // as if the cut one had got there
  Await(Get<ChatService>().FetchMoreMessages(Current().ChatId(), INT64_MAX));
  EXPECT_EQ(Current().Messages().Current().size(), 3);
  Pass(6);
  EXPECT_EQ(Listed(), "1:you? 2:hi ");
  EXPECT_FALSE(Find("Bubble/Resend") || Find("DialogWindow"));
}

TEST_F(ChatTest, AConversationInWhichNothingIsSaidYetStaysOpenAfterABreak) {
  SignIn();
  Writes(frog, {"hello"});
  Writes(felix, {});
  OpenCenter();
  Chats().FindOrBuildPrivateChat(std::to_string(felix)).Forget();
  Pass(1);
  const int64_t opened = Current().ChatId();
  Server().BreakCable(Me());
  ASSERT_TRUE(Until([this] { return Calls("conversations").size() == 2; }));
  Pass(1);
  EXPECT_TRUE(Current().HasParticipant(felix));
  EXPECT_EQ(Current().ChatId(), opened);
}

TEST_F(ChatTest, WhatWasSaidInALongBreakLeavesNoGap) {
  SignIn();
  for (int i = 1; i <= 30; ++i) Writes(felix, {std::to_string(i)});
  SignIn();
  OpenCenter();
  Server().Add({.on = "messages", .late = 12});
  Current().FetchMoreMessages();
  BreakLine();
  for (int i = 31; i <= 60; ++i) Writes(felix, {std::to_string(i)});
  Server().Add({.on = "conversations", .delay = 1});
  ASSERT_TRUE(Until([this] { return Calls("conversations").size() == 2; }));
  Writes(felix, {"heard before the others"});
  Pass(12);
  EXPECT_EQ(CountMessages(Current()), 61u);
}

TEST_F(ChatTest, APageThatComesBehindANewerOneLeavesNoGap) {
  SignIn();
  Writes(felix, {"hello"});
  OpenCenter();
  BreakLine();
  auto say = [this] {
    for (int i = 0; i < 30; ++i) Writes(felix, {"text"});
  };
  say();
  Server().Add({.on = "messages", .late = 12});
  Current().FetchLatest();
  Pass(0.1);
  say();
  ASSERT_TRUE(Until([this] { return Calls("conversations").size() == 2; }));
  Pass(12);
  EXPECT_EQ(CountMessages(Current()), 61u);
}

TEST_F(ChatTest, AnAnswerThatComesBehindANewerPageLeavesNoGap) {
  SignIn();
  Writes(felix, {"hello"});
  OpenCenter();
  Server().Add({.on = "messages", .late = 8});
  Current().PostMessage("mine");
  Pass(0.1);
  BreakLine();
  for (int i = 0; i < 30; ++i) Writes(felix, {"text"});
  ASSERT_TRUE(Until([this] { return Calls("conversations").size() == 2; }, 7));
  Pass(8);
  EXPECT_EQ(CountMessages(Current()), 32u);
}

// His own texts are answered, also while he hears nothing.
TEST_F(ChatTest, WhatIsMissedBeforeHisOwnTextsIsFetchedWhenHeWantsIt) {
  struct {
    int own;                    // the last of those that are there
    int missed, written, more;  // by others, by him and by others, while his line is broken
    size_t held;                // then
    int64_t id = 0;
  } cases[] = {{0, 11, 1, 19, 20}, {0, 3, 20, 0, 20}, {0, 5, 0, 0, 25}, {8, 0, 0, 16, 36}, {8, 0, 4, 14, 38}};
  constexpr int there = 22;
  auto say = [&](auto& in, int64_t who, int times) {
    const std::string call = fmt::format("POST conversations/{}/messages", in.id);
    for (int i = 0; i < times; ++i) As(who, call, {{"content", "text"}});
  };
  auto chatOf = [&](auto& in) -> Chat& {
    return **std::ranges::find(Chats().ChatRepo().Current(), in.id,
                               [](const Ref<Chat>& each) { return each->ChatId(); });
  };
  SignIn();
  for (auto& each : cases) {
    each.id = std::stoll(Group(felix, {Me()}).substr(14));
    say(each, felix, there - each.own);
    say(each, Me(), each.own);
  }
  SignIn();
  BreakLine();
  Server().Add({.on = "cable", .delay = 5});
  for (auto& each : cases) {
    say(each, felix, each.missed);
    for (int i = 0; i < each.written; ++i) chatOf(each).PostMessage("mine");
  }
  Pass(1);
  ASSERT_EQ(Calls("conversations").size(), 1);
  for (auto& each : cases) say(each, felix, each.more);
  ASSERT_TRUE(Until([this] { return Calls("conversations").size() == 2; }));
  Pass(1);
  for (auto& each : cases) {
    EXPECT_EQ(chatOf(each).Messages().Current().size(), each.held) << each.id;
    EXPECT_EQ(CountMessages(chatOf(each)), there + each.missed + each.written + each.more) << each.id;
  }
}

TEST_F(ChatTest, WhatIsSaidWhileANewConversationIsAskedForIsThereToo) {
  SignIn();
  OpenCenter();
  const std::string path = Writes(felix, {});
  Server().Add({.on = path, .late = 1});
  Writes(felix, {"one"});
  Pass(0.5);
  Writes(felix, {"two"});
  Pass(1);
  EXPECT_EQ(Listed(), "1:one 2:two ");
}

TEST_F(ChatTest, AnAnswerThatComesLateBringsNothingOldBack) {
  SignIn();
  const std::string group = Group(felix, {Me()});
  As(felix, "POST " + group + "/messages", {{"content", "read"}});
  Pass(1);
  auto invite = [&](int64_t player) {
    Server().Add({.on = "invite", .late = 1});
    Get<ChatService>().Invite(Current().ChatId(), {player});
    Pass(0.5);
  };
  invite(frog);
  Pass(1);
  EXPECT_EQ(Current().Participants().Current().size(), 3);
  invite(octavia);
  As(felix, "PUT " + group + "/kick", {{"user_ids", fmt::format("[{}]", octavia)}});
  Pass(3);
  EXPECT_EQ(Current().Participants().Current().size(), 3);

  Server().Add({.on = "conversations", .late = 1});
  BreakLine();
  const size_t asked = Calls("conversations").size();
  ASSERT_TRUE(Until([&] { return Calls("conversations").size() > asked; }));
  Pass(0.5);
  As(felix, "PUT " + group, {{"group_name", "new"}});
  Current().MarkReadAll();
  Pass(2);
  EXPECT_EQ(Current().Title().Current(), "new");
  EXPECT_EQ(Current().UnreadMessageCount().Current(), 0);
}

TEST_F(ChatTest, WhoHasLeftAGroupHearsNoMoreOfItUntilHeIsBroughtBack) {
  for (const char* isStrict : {"false", "true"}) {
    WriteContent("server/strict.json", isStrict);
    SignIn();
    const std::string group = Group(felix, {Me(), octavia});
    OpenCenter();
    const int64_t id = Current().ChatId();
    const Json shown = As(Me(), "GET " + group)[size_t{0}];
    Server().Add({.on = "leave", .late = 1});
    Get<ChatService>().Leave(id);
    Pass(0.5);
    // These were under way.
    const std::string text = fmt::format(
        R"({{"type":"receive_public_chat_message","id":900,"conversation_id":{},"sender_id":7}})", id);
    Await(Play(text));
    Pass(1);
    Await(Play(text));
    Await(Play(shown.Write()));
    Pass(1);
    EXPECT_FALSE(Find("DialogWindow"));
    EXPECT_THAT(Chats().ChatRepo().Current(), IsEmpty());

    As(felix, "PUT " + group + "/invite", {{"user_ids", fmt::format("[{}]", Me())}});
    Pass(1);
    EXPECT_EQ(Current().ChatId(), id);
    BreakLine();
    As(felix, "PUT " + group + "/kick", {{"user_ids", fmt::format("[{}]", Me())}});
    EXPECT_TRUE(Until([this] { return Chats().ChatRepo().Current().empty(); }, 20));
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("[Consumer]")));
  }
}

TEST_F(ChatTest, AGroupWhoseAnswerIsLostIsLookedForBeforeItIsFoundedAgain) {
  SignIn();
  OpenCenter();
  for (server::Cut cut : {server::Cut::after, server::Cut::before}) {
    Server().Add({.on = "conversations", .cut = cut});
    Chats().BuildGroupAsync({felix, frog}).Forget();
    if (cut == server::Cut::before) TapOk();
    Pass(1);
    EXPECT_EQ(Current().Participants().Current().size(), 3u);
    EXPECT_FALSE(Find("DialogWindow"));
  }
  EXPECT_EQ(Chats().ChatRepo().Current().size(), 2u);
}

TEST_F(ChatTest, WhatMayBeWritten) {
  SignIn();
  Writes(felix, {"hello"});
  OpenCenter();
  struct {
    std::string text;
    const char* refusal;
  } cases[] = {
      {std::string(150, 'x'), nullptr},
      {std::string(151, 'x'), "That is too long. Please shorten it."},
      {std::string(148, 'x') + "😀", nullptr},
      {std::string(149, 'x') + "😀", "That is too long. Please shorten it."},
      {" \t ", "Write something first."},
  };
  for (auto& c : cases) {
    Send(c.text);
    Pass(1);
    EXPECT_EQ(Current().Messages().Current().back()->Content == c.text, !c.refusal) << c.text;
    EXPECT_EQ(Field().GetText().empty(), !c.refusal);
    if (!c.refusal) continue;
    EXPECT_TRUE(Shows(c.refusal));
    TapOk();
  }
  Field().SetText("");
  Type("Post/Field", "bad ad Bad 😈 adad");
  EXPECT_EQ(Field().GetText(), "*** ** B** ** ****");
}

TEST_F(ChatTest, WhoSendsByTheKeyboardGoesOnWriting) {
  SignIn();
  Writes(felix, {"hi"});
  OpenCenter();
  Type("Post/Field", "ahoy");
  for (int i = 0; i < 2; ++i, Pass(0.2))
    Input::Get().Handle({.type = InputEvent::Type::KeyDown, .key = KeyCode::Enter});
  EXPECT_TRUE(Field().IsEdited()) << "also when he has pressed it twice";
  EXPECT_FALSE(Find("DialogWindow"));
  EXPECT_EQ(CountPosts(), 1);
}

TEST_F(ChatTest, OlderTextsLeaveThePlayerWhereHeIs) {
  SignIn();
  for (int i = 1; i <= 30; ++i) Writes(felix, {"text " + std::to_string(i)});
  SignIn();
  OpenCenter();
  Send("mine");
  Pass(1);
  auto& list = *Find("Messages/List")->Get<RecyclingList>();
  EXPECT_EQ(list.LastShown(), 20);

  Answer("messages", "", 403);
  for (int pull = 0; pull < 2; ++pull) {
    list.SetPosition(0);
    Do(R"({"do":"drag","on":{"path":"Messages/List"},"to":[800,700]})");
    Pass(2);
  }
  EXPECT_THAT(Calls("messages"), testing::Contains(EndsWith(R"({"specify_last_id":"11"})")).Times(2));
  EXPECT_EQ(list.CellCount(), 31);
  EXPECT_THAT(list.FirstShown(), testing::AllOf(testing::Ge(6), testing::Le(10)));
  EXPECT_EQ(TextOf("Row/Newest"), "mine");
}

TEST_F(ChatTest, WhatHeTypesGoesToWhomHeHasChosen) {
  SignIn();
  Befriend(felix);
  const std::string path = Writes(felix, {"old"});
  Pass(2);
  const std::string group = Group(octavia, {Me(), frog});
  As(frog, "POST " + group + "/messages", {{"content", "unread"}});
  SignIn();
  Get<account::UserProfileWindowFactory>().Create(felix);
  Settle("Friendship/Chat");
  Tap("Friendship/Chat");
  Settle("SocialCenterWindow");
  EXPECT_FALSE(Find("Profile"));
  EXPECT_EQ(Chats().TotalUnhandledDataCount().Current(), 1);

  Type("Post/Field", "for Felix");
  Writes(leonora, {"a stranger", "twice"});
  Pass(1);
  EXPECT_EQ(Chats().TotalUnhandledDataCount().Current(), 3);
  As(octavia, "DELETE " + group);
  Pass(1);
  EXPECT_EQ(Chats().TotalUnhandledDataCount().Current(), 2);
  Tap("Post/Send");
  Pass(1);
  EXPECT_THAT(Calls(path + "/messages"), testing::Contains(EndsWith(R"({"content":"for Felix"})")));

  // When the open one ends, the first takes its place, but not what he was writing.
  Type("Post/Field", "secret");
  Await(Play(fmt::format(R"({{"type":"leave_multi_chat_ok","conversation_id":{}}})", Current().ChatId())));
  EXPECT_EQ(Current().Title().Current(), "Leonora");
  EXPECT_EQ(Field().GetText(), "");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ChatTest, WhoCannotBeWrittenToOpensNobodyElsesConversation) {
  SignIn();
  Writes(frog, {"hello"});
  Befriend(felix);
  Server().Ask(felix, "POST users/" + std::to_string(Me()) + "/block");
  const std::string refused = core::Localized("refused"), locked = core::Localized("locked");
  // The first is the house's own.
  const std::pair<std::optional<server::Fault>, std::string> cases[] = {
      {{}, "You can't reach this player."},
      {{{.on = "build", .answer = 200, .body = R"({"events":[{"type":"error","msg":"locked"}]})"}}, locked},
      {{{.on = "build", .answer = 200, .body = R"({"events":[]})"}}, refused},
      {{{.on = "build", .answer = 200, .body = R"({"events":[{"type":"render_personal_conversation"}]})"}},
       ""},
      {{{.on = "build", .answer = 403}}, refused}};
  for (const auto& [fault, words] : cases) {
    for (bool isFromCenter : {false, true}) {
      if (fault) Server().Add(*fault);
      if (isFromCenter) {
        Get<shell::ICustomerService>().OpenChat(std::to_string(felix));
      } else {
        Get<ChatEntrance>().OpenAsync(std::to_string(felix)).Forget();
      }
      Pass(1);
      EXPECT_FALSE(Find("SocialCenterWindow") || Find("ChatWindow"));
      EXPECT_EQ(TextOf("Body/Message"), words);
      if (!words.empty()) TapOk();
    }
  }
  EXPECT_TRUE(Current().HasParticipant(frog));
}

TEST_F(ChatTest, AConversationThatComesWithAnotherEventIsOpenedToo) {
  SignIn();
  Writes(frog, {"hello"});
  const Json built = As(Me(), "GET conversations/build", {{"user_id", felix}})[size_t{0}];
  const Json listed =
      Json::Object({{"type", "render_conversations"}, {"conversations", built["conversations"]}});
  Server().Add({.on = "build", .answer = 200, .body = Json::Object({{"events", Json::Array({listed})}})});
  Get<ChatEntrance>().OpenAsync(std::to_string(felix)).Forget();
  EXPECT_TRUE(Comes("ChatWindow"));
  EXPECT_TRUE(Current().HasParticipant(felix));
}

TEST_F(ChatTest, EachWindowIsThereOnce) {
  SignIn();
  Writes(felix, {"first"});
  auto count = [](const char* name) {
    return std::ranges::count(World::Get().ActiveScene().Roots(), name, &Object::Name);
  };
  for (int round = 0; round < 2; ++round) {
    for (int i = 0; i < 2; ++i) {
      Get<shell::ICustomerService>().OpenChat("90");
      Get<ChatEntrance>().OpenAsync("90").Forget();
    }
    Pass(1);
    EXPECT_EQ(count("SocialCenterWindow"), 1);
    EXPECT_EQ(count("ChatWindow"), 1);
    EXPECT_EQ(Current().Title().Current(), "Tiger Lily");
  }
  Get<ChatEntrance>().OpenAsync(std::to_string(Me())).Forget();
  EXPECT_TRUE(Comes(R"({"text":"You can't write to yourself."})", 1));
  Get<shell::IChat>().Open();
  EXPECT_EQ(Chats().CurrentChat().Current(), Chats().ChatRepo().Current().front());
}

TEST_F(ChatTest, AnInvitationOutOfAPrivateChatNamesEachOnce) {
  SignIn();
  for (int64_t each : {felix, frog, octavia}) Befriend(each);
  Writes(felix, {"hello"});
  OpenCenter();
  Tap("Manage");
  Settle("ChatManageWindow");
  EXPECT_FALSE(Find("Buttons/Kick") || Find("Buttons/Quit") || Find("Buttons/Dismiss"));
  auto invite = [&](std::initializer_list<const char*> names) {
    Tap("Buttons/Invite");
    Settle("ChatInviteView");
    for (const char* name : names)
      Tap(fmt::format(R"({{"path":"Friends/Content/Row/Name","text":"{}"}})", name));
    Tap("ChatInviteView/Panel/Content/Buttons/Ok");
    Pass(1);
  };
  invite({});
  invite({"Octavia", "Felix", "小青蛙"});
  EXPECT_THAT(Calls("conversations"),
              ElementsAre(testing::StartsWith("GET"), R"(POST conversations {"user_ids":"[9,8,7]"})"));
  EXPECT_FALSE(Find("ChatManageWindow"));
  EXPECT_EQ(TextOf("Main/Title"), "Octavia 小青蛙 Felix(4)");

  Tap("Manage");
  Settle("ChatManageWindow");
  Tap("Buttons/Dismiss");
  Pass(1);
  EXPECT_FALSE(Find("ChatManageWindow"));
  EXPECT_EQ(TextOf("Main/Title"), "Felix");
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ChatTest, ATapThatComesAsAGroupEndsReachesNothing) {
  const std::string kick = "ChatKickView/Panel/Content/";
  const std::vector<std::string> cases[] = {
      {"Buttons/Invite", "Friends/Content/Row"},
      {"Buttons/Kick", kick + "Pane/List/Content/Row", kick + "Buttons/Ok"},
      {"Buttons/Invite"}};
  SignIn();
  Befriend(felix);
  Writes(felix, {"hello"});
  OpenCenter();
  for (const auto& taps : cases) {
    const std::string group = Group(octavia, {Me()});
    Pass(1);
    Chats().SelectFirst();
    Tap("Manage");
    Settle("ChatManageWindow");
    for (const std::string& tap : taps) {
      if (tap == taps.back()) As(octavia, "DELETE " + group);
      Tap(tap);
      Pass(1);
    }
    EXPECT_FALSE(Find("ChatManageWindow") || Find("ChatInviteView") || Find("ChatKickView")) << taps.back();
    EXPECT_THAT(TakeErrors(), IsEmpty());
  }
}

TEST_F(ChatTest, ATickStaysWithItsMember) {
  SignIn();
  std::vector<int64_t> others;
  for (int i = 0; i < 29; ++i) others.push_back(Server().Admit("device" + std::to_string(i)));
  const std::string group = Group(Me(), others);
  As(Me(), "PUT " + group, {{"group_name", "<b>WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW"}});
  SignIn();
  OpenCenter();
  EXPECT_THAT(TextOf("Main/Title"), testing::AllOf(testing::StartsWith("<b>W"), EndsWith("W…(30)")));
  Tap("Manage");
  Settle("ChatManageWindow");
  Tap("Buttons/Kick");
  Settle("ChatKickView");
  const std::string row = "ChatKickView/Panel/Content/Pane/List";
  Tap(fmt::format(R"({{"path":"{}/Content/Row","index":2}})", row));
  for (float end : {1.f, 0.f}) {
    Find(row)->Get<RecyclingList>()->SetFraction(end);
    Pass(0.2);
    EXPECT_EQ(Find(row + "/Content/Row/Selected") != nullptr, end == 0);
  }
  Tap("ChatKickView/Panel/Content/Buttons/Ok");
  TapOk();
  EXPECT_THAT(Calls("kick"), ElementsAre(testing::HasSubstr(fmt::format(R"("user_ids":"[{}]")", others[2]))));
  EXPECT_THAT(TextOf("Main/Title"), EndsWith("(29)"));

  Tap("Buttons/Quit");
  TapOk();
  EXPECT_FALSE(Chats().CurrentChat().Current());
  EXPECT_THROW(As(Me(), "POST " + group + "/messages", {{"content", "still here"}}), server::Refusal);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ChatTest, AGroupThatHeLeavesOrDismissesGoesThoughTheAnswerIsLost) {
  SignIn();
  for (int i = 0; i < 2; ++i) Group(Me(), {felix, frog});
  SignIn();
  OpenCenter();
  for (auto end : {&ChatService::Leave, &ChatService::Dismiss}) {
    const int64_t id = Current().ChatId();
    Server().Add({.on = end == &ChatService::Leave ? "leave" : fmt::format("conversations/{}", id),
                  .cut = server::Cut::after});
    (Get<ChatService>().*end)(id);
    Pass(2);
    ASSERT_FALSE(Find("DialogWindow"));
  }
  EXPECT_FALSE(Chats().CurrentChat().Current());
}

// The call is sent again, and refused, since it is done already.
TEST_F(ChatTest, AGroupThatHeHasLeftGoesThoughTheServerRefusesToDoItAgain) {
  WriteContent("server/strict.json", "true");
  SignIn();
  Group(Me(), {felix, frog});
  SignIn();
  Server().Add({.on = "leave", .cut = server::Cut::after});
  Get<ChatService>().Leave(Current().ChatId());
  Pass(5);
  EXPECT_FALSE(Chats().CurrentChat().Current());
}

TEST_F(ChatTest, TheTitleIsOneLineWhateverAMemberCallsTheGroup) {
  SignIn();
  As(felix, "PUT " + Group(felix, {Me()}), {{"group_name", "up\nand\ndown"}});
  OpenCenter();
  EXPECT_EQ(TextOf("Main/Title"), "up and down(2)");
}

TEST_F(ChatTest, AGameShowsItsNewestTextForAWhile) {
  WriteContent("room.scene.json",
               R"({"children": [{"name": "Camera", "Camera": {}}, {"template": "social/game_chat"}]})");
  Start("room");
  Settle("GameChat");
  EXPECT_FALSE(Find("Entrance")->Get<Button>()->IsInteractable());
  auto text = [](int id) {
    return fmt::format(R"("id":{0},"conversation_id":5,"created_at":{0},"sender_id":7,"content":"<b>{0}")",
                       id);
  };
  auto set = [&](const std::string& messages) {
    Await(Play(R"({"type":"set_game_conversation","conversation":{"id":5,"group_name":"Room"},"messages":[)" +
               messages + "]}"));
  };
  set("{" + text(8) + "}");
  set("{" + text(11) + "},{" + text(12) + "}");
  Pass(5);
  EXPECT_EQ(TextOf("Toast/Text"), "<b>12");
  Await(Play(R"({"type":"receive_public_chat_message",)" + text(13) + "}"));
  Pass(4);
  Await(Play(R"({"type":"render_messages","messages":[{)" + text(10) + "},{" + text(13) + "}]}"));
  Pass(5.8);
  EXPECT_EQ(TextOf("Toast/Text"), "<b>13");
  Ref<AlphaGroup> toast = Find("Toast")->Get<AlphaGroup>();
  EXPECT_EQ(toast->GetAlpha(), 1);
  Pass(1.2);
  EXPECT_THAT(toast->GetAlpha(), testing::AllOf(testing::Gt(0), testing::Lt(0.9)));
  Pass(1.2);
  EXPECT_FALSE(Find("Toast"));

  auto& holder =
      Find("GameChat")->Get<GameChannelChatInstaller>()->GetContainer().Get<GameChannelChatManager>();
  EXPECT_EQ(holder.TotalUnreadCount().Current(), 4);
  Answer("mark_read", "");
  Tap("Entrance");
  Pass(0.6);
  Ref<Object> panel = Find("Slider/Panel");
  EXPECT_EQ(panel->AnchoredPosition().x, 0);
  EXPECT_EQ(TextOf("Panel/Title"), "Room");
  EXPECT_EQ(holder.TotalUnreadCount().Current(), 0);
  Tap("Panel/Close");
  Pass(0.6);
  EXPECT_EQ(panel->AnchoredPosition().x, -panel->Size().x);
}

TEST_F(ChatTest, ThoseInARoomTalkAndTheirTalkIsInNoList) {
  SignIn();
  std::string room;
  Server().Act(felix, [&](server::Casino& casino) {
    server::Room camp(casino, 411);
    camp.Enter();
    room = "conversations/" + camp.Conversation()["id"].Text();
  });
  auto sayAsync = [&](double at, const char* text) -> Task<> {
    co_await Seconds(at);
    As(felix, "POST " + room + "/messages", {{"content", text}});
  };
  Server().Add({.on = "enter", .late = 1});
  const Task<> saying = sayAsync(0.5, "while he comes in");
  Enter("firefly_camp");
  Pass(1);
  Tap("GameChat/Entrance");
  Pass(1);
  EXPECT_TRUE(Shows("while he comes in"));
  BreakLine();
  Await(sayAsync(0, "while he hears nothing"));
  EXPECT_TRUE(Comes(R"({"text":"while he hears nothing"})", 20));
  EXPECT_TRUE(Goes("Waiting/Dimmer"));
  Send("hello all");
  Pass(1);
  EXPECT_EQ(TextOf("Outgoing/Bubble/Text"), "hello all");
  EXPECT_FALSE(Find("Bubble/Sending") || Find("Bubble/Resend"));
  EXPECT_THAT(Chats().ChatRepo().Current(), IsEmpty());
  EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("[Consumer]")));
}

}  // namespace

}  // namespace tidewheel::social
