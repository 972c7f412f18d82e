#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/image.h"
#include "shell/lobby/room_list_window.h"
#include "shell/res_manager.h"

namespace tidewheel::shell {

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
