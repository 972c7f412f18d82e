#pragma once

#include "account/current_user_info.h"
#include "account/people/user_profile_window_factory.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// The player's own picture, and his name, if there is a place for it. A tap opens his profile.
class CurrentUserProfileEntrance : public Component {
 private:
  void Started() override;

  Ref<Button> entrance;
  Ref<Image> avatar;
  Ref<Text> nickname;
  Injected<CurrentUserInfo> _info;
  Injected<UserProfileWindowFactory> _profiles;
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(CurrentUserProfileEntrance, (Component), (), (),
                       (entrance, avatar, nickname, _info, _profiles, _resources))
};

}  // namespace tidewheel::account
