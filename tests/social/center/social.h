/*
 * Sets up a whole game in which a test makes other people act on the player through server calls,
 * and then looks at the outcome in the social windows. The friend, group and message helpers go
 * through As and read what they need from the events that come back, so the path from PathIn leads
 * on to the messages of that conversation. The window helpers let time pass before they tap. Field
 * and Send need an open chat, as they use its controls without checking that they were found.
 */
#pragma once

#include "account/current_user.h"
#include "engine/controls/typing/input_field.h"
#include "server/server.h"
#include "social/conversations/chat_manager.h"
#include "social/friends/friend_manager.h"
#include "tests/whole_game.h"

namespace tidewheel::social {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

// The whole game, with people who do only what the test has them do.
class SocialTest : public WholeGameTest {
 protected:
  static constexpr int64_t felix = 7, frog = 8, octavia = 9, leonora = 43;

  SocialTest() {
    WriteContent("server/social.json", R"({"people": [], "sensitive_words": ["bad", "", "ad", "😈"]})");
  }

  ChatManager& Chats() { return Get<ChatManager>(); }
  Chat& Current() { return *Chats().CurrentChat().Current(); }

  // These give the path of the conversation.
  static std::string PathIn(const Json& events) {
    return "conversations/" + events[size_t{0}]["conversations"][size_t{0}]["id"].Text();
  }
  // The sender builds the conversation with the player as the other side; the answer names the
  // path to which the texts are then posted in order.
  std::string Writes(int64_t sender, std::initializer_list<std::string> texts) {
    std::string path = PathIn(As(sender, "GET conversations/build", {{"user_id", Me()}}));
    for (const std::string& text : texts) As(sender, "POST " + path + "/messages", {{"content", text}});
    return path;
  }
  std::string Group(int64_t founder, const std::vector<int64_t>& others) {
    return PathIn(As(founder, "POST conversations", {{"user_ids", ToJson(others)}}));
  }
  Json Asks(int64_t asker, int64_t asked) {
    return As(asker, "POST friend_requests",
              {{"user_id", asked}, {"remark", "<b>hi"}})[size_t{0}]["friend_request"];
  }
  // The player asks first, because the accept call needs the id of that request.
  void Befriend(int64_t other) {
    As(other, "PUT friend_requests/" + Asks(Me(), other)["id"].Text() + "/accept");
  }

  void OpenCenter() {
    Pass(1);
    Tap(R"({"component":"social.SocialCenterEntrance","path":"Friends"})");
    Settle("SocialCenterWindow");
  }
  void Settle(std::string_view window) {
    ASSERT_TRUE(Comes(window, 5));
    Pass(1);
  }
  void TapOk() {
    Settle("DialogWindow");
    Tap("DialogWindow/Panel/Buttons/Ok");
    Pass(1);
  }
  InputField& Field(std::string_view path = "Post/Field") { return *Find(path)->Get<InputField>(); }
  void Send(const std::string& text) {
    Field().SetText(text);
    Tap("Post/Send");
  }
  // With their ids.
  std::string Listed() {
    std::string all;
    for (const SharedMessage& each : Current().Messages().Current())
      all += fmt::format("{}:{} ", each->Id, each->Content);
    return all;
  }
};

}  // namespace tidewheel::social
