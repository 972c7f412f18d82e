#pragma once

#include "account/people/user_data_source.h"
#include "net/current_user.h"
#include "shell/resources/game_object_factory.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::account {

// Opens the profile of any player, the own one included, in place of the one that it has opened before.
class UserProfileWindowFactory : public Scoped {
 public:
  UserProfileWindowFactory(const net::ICurrentUser& player, shell::GameObjectFactory& objects)
      : _player(player), _objects(objects) {}

  void Create(int64_t userId) { CreateAsync(userId).Forget(); }

 private:
  Task<> CreateAsync(int64_t userId);
  void CloseLast();

  const net::ICurrentUser& _player;
  shell::GameObjectFactory& _objects;
  Ref<widgets::CloseAble> _last;
};

}  // namespace tidewheel::account
