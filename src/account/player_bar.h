#pragma once

#include "account/current_user.h"
#include "engine/inject/injected.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "shell/res_manager.h"

namespace tidewheel::account {

// The player's own picture and name, his level, and what he has. Amounts roll when they change.
class PlayerBar : public Component {
 private:
  void Created() override;

  Ref<Image> avatar;
  Ref<Text> nickname, level, coin, gem;
  Injected<CurrentUser> _player;
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(PlayerBar, (Component), (), (),
                       (avatar, nickname, level, coin, gem, _player, _resources))
};

}  // namespace tidewheel::account
