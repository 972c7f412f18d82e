#pragma once

#include "engine/stream/observable_list.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::account {

struct BlockedUserInfo {
  int64_t UserId = 0;
  std::string Nickname, Avatar, Nationality;
  static constexpr JsonKey JsonKeys[] = {
      {"UserId", "id"}, {"Nickname", "nickname"}, {"Avatar", "avatar"}, {"Nationality", "nationality"}};
};
BOOST_DESCRIBE_STRUCT(BlockedUserInfo, (), (UserId, Nickname, Avatar, Nationality))

// Whom the player doesn't want to hear of. The server keeps the list.
class CurrentUserBlockListManager : public Scoped {
 public:
  CurrentUserBlockListManager(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  const ObservableList<BlockedUserInfo>& BlockList() const { return _blockList; }
  bool IsBlocked(int64_t userId) const;

  // Ask the server for it; the list changes when that has done it.
  void Block(int64_t userId);
  void Unblock(int64_t userId);

 private:
  void Remove(int64_t userId);

  net::EventQueueHttpClient& _httpClient;
  ObservableList<BlockedUserInfo> _blockList;
};

}  // namespace tidewheel::account
