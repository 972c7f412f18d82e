#include "social/friends/friend_service.h"

#include "net/calls/server_calls.h"

namespace tidewheel::social {

Task<bool> FriendService::GetFriendInfo(net::RunFromServerCallbacks callbacks) {
  return net::RunFromServer(_httpClient, {.api = "/account/friends_info", .isBusy = false},
                            std::move(callbacks))
      .played;
}

void FriendService::GetFriendships() {
  net::RunFromServer(_httpClient, {.api = "/friendships", .isBusy = false});
}

void FriendService::SendFriendRequest(std::string userId, std::string attachedMessage) {
  net::RunFromServer(_httpClient,
                     {.api = "/friend_requests",
                      .httpMethod = "POST",
                      .parameters = {{"user_id", std::move(userId)}, {"remark", std::move(attachedMessage)}},
                      .isBusy = false,
                      .isSentOnce = true,
                      .movesMoney = false},
                     net::RunFromServerCallbacks().OutliveScenes());  // he may go on while it is answered
}

void FriendService::Answer(int64_t requestId, const char* how) {
  net::RunFromServer(
      _httpClient,
      {.api = "/friend_requests/" + std::to_string(requestId) + how, .httpMethod = "PUT", .isBusy = true});
}

void FriendService::Unfriend(int64_t userId) {
  net::RunFromServer(_httpClient, {.api = "/friendships",
                                   .httpMethod = "DELETE",
                                   .parameters = {{"user_id", std::to_string(userId)}},
                                   .isBusy = true});
}

}  // namespace tidewheel::social
