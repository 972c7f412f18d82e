#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "shell/resources/res_manager.h"
#include "widgets/buttons/copy_button.h"

namespace tidewheel::account {

// Who a profile is of: the upper part of all profile windows.
class ProfileHeader : public Component {
 public:
  void SetId(int64_t userId);
  void SetAvatar(const std::string& nameOrUri) { _resources->SetAvatar(*avatar, nameOrUri); }
  void SetNickname(const std::string& name) { nickname->SetText(name); }
  void SetNationality(const std::string& nation) { _resources->SetNationalFlag(*flag, nation); }

 private:
  Ref<Image> avatar, flag;
  Ref<Text> nickname, id;
  Ref<widgets::CopyButton> copyButton;  // may be missing
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(ProfileHeader, (Component), (), (),
                       (avatar, flag, nickname, id, copyButton, _resources))
};

}  // namespace tidewheel::account
