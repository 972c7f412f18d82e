/*
 * Declares a component that offers no calls of its own: Created subscribes to the player's data,
 * and from then on picture and name follow it without help from outside.
 */
#pragma once

#include "account/current_user_info.h"
#include "engine/inject/injected.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "shell/res_manager.h"

namespace tidewheel::account {

// The player's own picture and name.
class PlayerBar : public Component {
 private:
  void Created() override;

  Ref<Image> avatar;
  Ref<Text> nickname;
  Injected<CurrentUserInfo> _info;
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(PlayerBar, (Component), (), (), (avatar, nickname, _info, _resources))
};

}  // namespace tidewheel::account
