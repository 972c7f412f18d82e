#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "shell/lobby/player_stand_in.h"
#include "shell/lobby/room_list_window.h"
#include "shell/res_manager.h"

namespace tidewheel::shell {

// The player's own picture and name, his level, and what he has. Amounts roll when they change.
class PlayerBar : public Component {
 private:
  void Created() override;

  Ref<Image> avatar;
  Ref<Text> nickname, level, coin, gem;
  Injected<PlayerStandIn> _player;
  Injected<ResManager> _resources;

  BOOST_DESCRIBE_CLASS(PlayerBar, (Component), (), (),
                       (avatar, nickname, level, coin, gem, _player, _resources))
};

// A player's picture, without a profile behind it.
class AvatarView : public Component, public IUserProfileEntrance {
 public:
  void SetData(const std::string& avatar, int64_t) override { _resources->SetAvatar(*picture, avatar); }

 private:
  Ref<Image> picture;
  Injected<ResManager> _resources;

  BOOST_DESCRIBE_CLASS(AvatarView, (Component), (), (), (picture, _resources))
};

}  // namespace tidewheel::shell
