#pragma once

#include "net/calls/event_queue_http_client.h"

namespace tidewheel::social {

// All that is asked of the server about friends. What comes of it is told by events.
class FriendService : public Scoped {
 public:
  explicit FriendService(net::EventQueueHttpClient& httpClient) : _httpClient(httpClient) {}

  // Friends and requests. Ends when the events of the answer have run.
  Task<bool> GetFriendInfo(net::RunFromServerCallbacks callbacks = {});
  void GetFriendships();

  // The id is a text: players may type it.
  void SendFriendRequest(std::string userId, std::string attachedMessage);
  void Accept(int64_t requestId) { Answer(requestId, "/accept"); }
  void Decline(int64_t requestId) { Answer(requestId, "/reject"); }
  void Unfriend(int64_t userId);

 private:
  void Answer(int64_t requestId, const char* how);

  net::EventQueueHttpClient& _httpClient;
};

}  // namespace tidewheel::social
