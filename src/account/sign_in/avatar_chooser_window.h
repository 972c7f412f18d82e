#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "engine/task/handler.h"
#include "shell/resources/res_manager.h"

namespace tidewheel::account {

// Shows avatars to choose from: one for each button in it, whose object is named by the avatar's key.
class AvatarChooserWindow : public Component {
 public:
  Handler<void(std::string avatar)> OnAvatarChosen;

 private:
  void Created() override;

  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(AvatarChooserWindow, (Component), (), (), (_resources))
};

}  // namespace tidewheel::account
