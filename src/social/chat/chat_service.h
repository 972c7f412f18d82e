#pragma once

#include "net/calls/event_queue_http_client.h"

namespace tidewheel::social {

// For what the game asks by itself: the player isn't told of a refusal, for he may just have left, nor of
// anything else that goes wrong.
net::RunFromServerCallbacks Unnoticed();

// All that is asked of the server about conversations. What comes of it is told by events; a task says
// whether the server has done it, once these have run.
class ChatService : public Scoped {
 public:
  explicit ChatService(net::EventQueueHttpClient& httpClient) : _httpClient(httpClient) {}

  // All of the player's, as "render_conversations" tells them, which elsewhere names some.
  Task<bool> GetChats(net::RunFromServerCallbacks callbacks);
  Task<bool> QueryChat(int64_t chatId);
  // The same for one that the player may be out of: then that is refused.
  void CheckChat(int64_t chatId, const net::RunFromServerCallbacks& callbacks);
  Task<bool> BuildPrivateChat(int64_t receiverId);
  // `onLost` runs when there is no answer, in place of telling the player.
  Task<bool> BuildGroupChat(const std::vector<int64_t>& userIds, Handler<void()> onLost = {});

  // `onSuccess` runs before the events of the answer, `onFail` after a refusal, and `onLost` when there is no
  // answer: the player isn't told then.
  void PostMessage(int64_t chatId, std::string content, Handler<void()> onSuccess, Handler<void()> onFail,
                   Handler<void()> onLost);
  Task<bool> FetchMoreMessages(int64_t chatId, int64_t oldestMessageId,
                               const net::RunFromServerCallbacks& callbacks = {});
  void MarkRead(int64_t chatId, int64_t readTo);

  void Invite(int64_t chatId, const std::vector<int64_t>& userIds);
  void Kick(int64_t chatId, const std::vector<int64_t>& userIds);
  void Leave(int64_t chatId);
  void Dismiss(int64_t chatId);
  void SetGroupChatTitle(int64_t chatId, std::string title);

 private:
  void Send(net::RunFromServerRequest request, const net::RunFromServerCallbacks& callbacks = {});

  net::EventQueueHttpClient& _httpClient;
};

}  // namespace tidewheel::social
