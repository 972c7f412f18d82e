/*
 * Keeps a local copy of the block list that the server holds. Three events change it: one replaces
 * it whole, one appends a user and one takes a user out by id. Block and Unblock only send a
 * request and leave the copy alone, so IsBlocked answers by the events handled so far, not by what
 * has been asked for.
 */
#include "account/people/current_user_block_list_manager.h"

#include <fmt/core.h>

#include <algorithm>

#include "net/calls/server_calls.h"

namespace tidewheel::account {
namespace {

struct BlockListData {
  std::vector<BlockedUserInfo> list;
};
BOOST_DESCRIBE_STRUCT(BlockListData, (), (list))

struct RemovedData {
  int64_t id = 0;
};
BOOST_DESCRIBE_STRUCT(RemovedData, (), (id))

}  // namespace

CurrentUserBlockListManager::CurrentUserBlockListManager(net::EventQueueHttpClient& httpClient,
                                                         net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("sync_block_list", {*this, [this](const BlockListData& data) {
                                        _blockList.Clear();
                                        for (const BlockedUserInfo& user : data.list) _blockList.Add(user);
                                      }});
  events.Register("add_blocked_user", {*this, [this](const BlockedUserInfo& user) { _blockList.Add(user); }});
  events.Register("remove_blocked_user", {*this, [this](const RemovedData& data) { Remove(data.id); }});
}

bool CurrentUserBlockListManager::IsBlocked(int64_t userId) const {
  return std::ranges::find(_blockList.Current(), userId, &BlockedUserInfo::UserId) !=
         _blockList.Current().end();
}

void CurrentUserBlockListManager::Block(int64_t userId) {
  net::RunFromServer(_httpClient,
                     {.api = fmt::format("/users/{}/block", userId), .httpMethod = "POST", .isBusy = true});
}

void CurrentUserBlockListManager::Unblock(int64_t userId) {
  net::RunFromServer(
      _httpClient,
      {.api = fmt::format("/users/{}/cancel_block", userId), .httpMethod = "DELETE", .isBusy = true});
}

void CurrentUserBlockListManager::Remove(int64_t userId) {
  // Goes from the back, so that a removal doesn't shift entries still to be looked at: with the id
  // at 1 and 2, index 2 goes first and 1 stays valid. It doesn't stop at a match, as adding
  // doesn't check for duplicates.
  for (int i = static_cast<int>(_blockList.Current().size()) - 1; i >= 0; --i) {
    if (_blockList.Current()[i].UserId == userId) _blockList.RemoveAt(i);
  }
}

}  // namespace tidewheel::account
