#pragma once

#include "slots/room/neighbours.h"
#include "social/friends/friend_views.h"

namespace tidewheel::social {

// Whom the player invites to a room.
class FriendSelector : public slots::IFriendSelector, public Scoped {
 public:
  explicit FriendSelector(SingleSelectFriendWindow::Factory& windows) : _windows(windows) {}

  Task<std::optional<int64_t>> SelectFriendAsync() override;

 private:
  SingleSelectFriendWindow::Factory& _windows;
};

}  // namespace tidewheel::social
