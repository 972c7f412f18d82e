/*
 * Builds the requests about conversations and passes them to net::RunFromServer. What the server
 * answers reaches the chats as events or through the callbacks given here, not as return values;
 * the tasks yield just the played flag of the call. Requests made for the program's own needs run
 * with isBusy off, while those that change a conversation's membership or title set it.
 */
#include "social/chat/chat_service.h"

#include "net/calls/server_calls.h"

namespace tidewheel::social {
namespace {

std::string ChatPath(int64_t chatId, const char* rest = "") {
  return "/conversations/" + std::to_string(chatId) + rest;
}

// The ids travel as one field holding a JSON array as text, such as [3,5], not as a repeated
// field.
WebFields UserIds(const std::vector<int64_t>& ids) { return {{"user_ids", ToJson(ids).Write()}}; }

}  // namespace

// For requests whose failure the player needn't hear of: the "error" event gets a handler that
// does nothing.
net::RunFromServerCallbacks Unnoticed() {
  const Scope::Enter apart(Scope::Root());  // also when who has asked is gone
  return net::Quietly().On("error", [] {});
}

void ChatService::Send(net::RunFromServerRequest request, const net::RunFromServerCallbacks& callbacks) {
  net::RunFromServer(_httpClient, std::move(request), callbacks);
}

Task<bool> ChatService::GetChats(net::RunFromServerCallbacks callbacks) {
  return net::RunFromServer(_httpClient, {.api = "conversations", .isBusy = false}, std::move(callbacks))
      .played;
}

// Asks the same as CheckChat, but silently and with a result to await. The dispatcher uses that
// result to decide whether the id may be asked for again.
Task<bool> ChatService::QueryChat(int64_t chatId) {
  return net::RunFromServer(_httpClient, {.api = ChatPath(chatId), .isBusy = false}, Unnoticed()).played;
}

void ChatService::CheckChat(int64_t chatId, const net::RunFromServerCallbacks& callbacks) {
  Send({.api = ChatPath(chatId), .isBusy = false}, callbacks);
}

Task<bool> ChatService::BuildPrivateChat(int64_t receiverId) {
  return net::RunFromServer(_httpClient, {.api = "/conversations/build",
                                          .parameters = {{"user_id", std::to_string(receiverId)}},
                                          .isBusy = true,
                                          .tellsOfRefusal = true,
                                          .brings = "render_personal_conversation"})
      .played;
}

Task<bool> ChatService::BuildGroupChat(const std::vector<int64_t>& userIds, Handler<void()> onLost) {
  net::RunFromServerCallbacks callbacks;
  // Without a handler from the caller, the usual treatment of errors stays in place.
  if (onLost) callbacks.OverrideErrorHandle(std::move(onLost));
  return net::RunFromServer(_httpClient,
                            {.api = "/conversations",
                             .httpMethod = "POST",
                             .parameters = UserIds(userIds),
                             .isBusy = true,
                             .isSentOnce = true,
                             .movesMoney = false},
                            callbacks)
      .played;
}

// The three handlers keep apart what the caller must treat differently: taken, refused, and no
// known outcome. It is sent once, since a repeat after a lost answer could post the text twice;
// Chat::Send looks among the newest messages instead.
void ChatService::PostMessage(int64_t chatId, std::string content, Handler<void()> onSuccess,
                              Handler<void()> onFail, Handler<void()> onLost) {
  net::RunFromServer(_httpClient,
                     {.api = ChatPath(chatId, "/messages"),
                      .httpMethod = "POST",
                      .parameters = {{"content", std::move(content)}},
                      .isBusy = false,
                      .isSentOnce = true,
                      .movesMoney = false},
                     net::RunFromServerCallbacks()
                         .OnSucceeded(std::move(onSuccess))
                         .OnFailed(std::move(onFail))
                         .OverrideErrorHandle(std::move(onLost)));
}

// The id is the one to page back from. Chat passes its smallest confirmed id for older messages,
// or INT64_MAX for the newest page.
Task<bool> ChatService::FetchMoreMessages(int64_t chatId, int64_t oldestMessageId,
                                          const net::RunFromServerCallbacks& callbacks) {
  return net::RunFromServer(_httpClient,
                            {.api = ChatPath(chatId, "/messages"),
                             .parameters = {{"specify_last_id", std::to_string(oldestMessageId)}},
                             .isBusy = false},
                            callbacks)
      .played;
}

// A failure stays unnoticed. Chat has moved its own mark already, and SyncFromRawData keeps the
// larger of the two.
void ChatService::MarkRead(int64_t chatId, int64_t readTo) {
  Send({.api = ChatPath(chatId, "/mark_read"),
        .httpMethod = "PUT",
        .parameters = {{"read_to", std::to_string(readTo)}},
        .isBusy = false},
       Unnoticed());
}

void ChatService::Invite(int64_t chatId, const std::vector<int64_t>& userIds) {
  Send({.api = ChatPath(chatId, "/invite"),
        .httpMethod = "PUT",
        .parameters = UserIds(userIds),
        .isBusy = true});
}

void ChatService::Kick(int64_t chatId, const std::vector<int64_t>& userIds) {
  Send({.api = ChatPath(chatId, "/kick"),
        .httpMethod = "PUT",
        .parameters = UserIds(userIds),
        .isBusy = true});
}

void ChatService::Leave(int64_t chatId) {
  Send({.api = ChatPath(chatId, "/leave"), .httpMethod = "PUT", .isBusy = true});
}

// Shares its path with QueryChat and SetGroupChatTitle; the HTTP method alone makes it a deletion.
void ChatService::Dismiss(int64_t chatId) {
  Send({.api = ChatPath(chatId), .httpMethod = "DELETE", .isBusy = true});
}

void ChatService::SetGroupChatTitle(int64_t chatId, std::string title) {
  Send({.api = ChatPath(chatId),
        .httpMethod = "PUT",
        .parameters = {{"group_name", std::move(title)}},
        .isBusy = true});
}

}  // namespace tidewheel::social
