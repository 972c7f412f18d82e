#pragma once

#include "slots/room/neighbours.h"
#include "social/friends/friend_views.h"

namespace tidewheel::social {

// Whom the player invites to a room.
class FriendSelector : public slots::IFriendSelector, public Scoped {
 public:
  explicit FriendSelector(shell::GameObjectFactory& objects) : _objects(objects) {}

  Task<std::optional<int64_t>> SelectFriendAsync() override;

 private:
  shell::GameObjectFactory& _objects;
};

}  // namespace tidewheel::social
