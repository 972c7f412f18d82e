/*
 * Brings about the calls of friends and chats, for TryEach to spoil their answers. Other players
 * act through As, so a request or a message reaches the game as something that somebody else did.
 * In the chats, inGroup first makes a group of the player, felix and frog with two messages in it,
 * opens the window and hands the act the chat service and the group's id.
 */
#include "account/people/user_profile_window_factory.h"
#include "social/chat/chat_service.h"
#include "social/friends/friend_service.h"
#include "tests/answers/regular.h"

namespace tidewheel::social {
namespace {

constexpr const char* socialCenter = R"({"component":"social.SocialCenterEntrance","path":"Friends"})";

TEST_F(AnswersTest, OfFriends) {
  // Empties the server's list of people; whoever takes part here acts by explicit calls.
  Change("server/social.json", [](const Json& house) { house.Set("people", Json::Array()); });
  // The 1001 in the fields is me and has to change with it.
  auto asks = [this] { As(felix, "POST friend_requests", R"({"user_id":1001,"remark":"hi"})"); };
  const char* preview = "FriendRequestPreviewPanel/Panel/Close";
  TryEach({
      {.path = "friend_requests",
       .act =
           [&] {
             Get<account::UserProfileWindowFactory>().Create(felix);
             Press({"Friendship/Ask", "Content/Buttons/Ok"});
           }},
      {.path = "accept", .act = [&] { asks(), Press({"Content/Buttons/Ok"}); }},
      {.path = "reject",
       .act =
           [&] {
             // The request opens its preview by itself. That is closed first, so that the refusal
             // comes from the row in the friends' tab.
             asks(), Press({preview, socialCenter, "FriendTab", "Row/Decline"});
           }},
      {.path = "friendships",
       .act =
           [&] {
             Press({socialCenter, "FriendTab"}), Get<FriendService>().GetFriendships();
           }},
      {.path = "friendships",
       .holding = "DELETE",
       .act =
           [&] {
             // There must be a friendship to end: felix asks, Ok accepts, and then Unfriend
             // follows.
             asks();
             Press({"Content/Buttons/Ok", socialCenter, "FriendTab"});
             Get<FriendService>().Unfriend(felix);
           }},
  });
}

TEST_F(AnswersTest, OfChats) {
  keepsPlayer = true;
  Change("server/social.json", [](const Json& house) { house.Set("people", Json::Array()); });
  // With the window open on a group of his, in which something is written.
  auto inGroup = [this](std::function<void(ChatService&, int64_t)> act) {
    return [=, this] {
      // The ids go as a string that holds a list. As returns the call's first event, and the new
      // group's id is taken from it.
      const Json id =
          As(me, "POST conversations", R"({"user_ids":"[7,8]"})")["conversations"][size_t{0}]["id"];
      for (int i = 0; i < 2; ++i)
        As(felix, "POST conversations/" + id.Text() + "/messages", R"({"content":"hi"})");
      // The window may still be open from an earlier act, and then the entrance isn't pressed
      // again.
      if (!Find("SocialCenterWindow")) Press({socialCenter});
      Pass(0.6);
      act(Get<ChatService>(), id.Integer());
    };
  };
  TryEach({
      {.path = "conversations"},
      {.path = "conversations", .holding = "user_ids=", .act = inGroup([](auto& chats, auto) {
                                                          chats.BuildGroupChat({frog, octavia}).Forget();
                                                        })},
      {.path = "conversations/*", .act = inGroup([](auto& chats, auto id) { chats.QueryChat(id).Forget(); })},
      {.path = "conversations/*", .holding = "group_name=", .act = inGroup([](auto& chats, auto id) {
                                                              chats.SetGroupChatTitle(id, "Gulls");
                                                            })},
      {.path = "conversations/*", .holding = "DELETE", .act = inGroup([&](auto&, auto) {
                                                         // Dismiss is there for the founder, which the player
                                                         // is, since the group was made in his name.
                                                         Press({"Manage", "Buttons/Dismiss"});
                                                       })},
      {.path = "messages", .holding = "content=", .act = inGroup([&](auto&, auto) {
                                                    Type("Post/Field", "ahoy"), Tap("Post/Send");
                                                  })},
      {.path = "messages", .holding = "specify_last_id=", .act = inGroup([](auto& chats, auto id) {
                                                            chats.FetchMoreMessages(id, 2).Forget();
                                                          })},
      {.path = "mark_read", .act = inGroup([](auto& chats, auto id) { chats.MarkRead(id, 2); })},
      {.path = "invite", .act = inGroup([](auto& chats, auto id) { chats.Invite(id, {octavia}); })},
      {.path = "kick", .act = inGroup([](auto& chats, auto id) { chats.Kick(id, {frog}); })},
      {.path = "leave", .act = inGroup([](auto& chats, auto id) { chats.Leave(id); })},
  });
}

}  // namespace
}  // namespace tidewheel::social
