#pragma once

#include "account/people/user_profile_window_factory.h"
#include "engine/controls/button.h"
#include "shell/lobby/entering/room_list_window.h"
#include "shell/resources/res_manager.h"

namespace tidewheel::account {

// A player, wherever the game shows one: his picture, name and flag, as far as its template has them. A tap
// opens his profile.
class UserProfileEntrance : public Component, public shell::IUserProfileEntrance {
 public:
  // Each in place of all that it has shown before.
  void SetData(const std::string& avatarName, int64_t userId) override { SetData(avatarName, {}, userId); }
  void SetData(const std::string& avatarName, const std::string& name, int64_t userId,
               const std::string& nation = {});
  // Asks the server who that is, again and again until it knows, and follows his changes. An empty one is
  // nobody.
  void SetData(const std::string& uuid);
  void ResetAll();

  void SetNicknameColor(Color color);
  // Who was found for the uuid; none until then.
  const ReadOnlyProperty<std::optional<UserInfo>>& UuidInfo() const { return _uuidInfo; }

 private:
  void Created() override;
  void Show(const std::string& avatarName, const std::string& name, int64_t userId,
            const std::string& nation);
  Task<> LookUpAsync(std::string uuid);

  Ref<Button> entrance;
  Ref<Image> avatar, flag;
  Ref<Text> nickname;
  Injected<UserDataSource> _users;
  Injected<UserProfileWindowFactory> _profiles;
  Injected<shell::ResManager> _resources;

  int64_t _userId = 0;  // 0: a tap does nothing
  Task<> _lookUp;
  Subscription _changes;
  Property<std::optional<UserInfo>> _uuidInfo;

  BOOST_DESCRIBE_CLASS(UserProfileEntrance, (Component), (), (),
                       (entrance, avatar, flag, nickname, _users, _profiles, _resources))
};

}  // namespace tidewheel::account
