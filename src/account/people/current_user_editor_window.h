#pragma once

#include "account/current_user_info.h"
#include "account/sign_in/avatar_chooser_window.h"
#include "engine/controls/typing/input_field.h"
#include "shell/dialogs/dialog_window.h"
#include "widgets/hints/tool_tip.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::account {

// Lets the player change his name, his slogan and, unless that comes from another network, his picture.
class CurrentUserEditorWindow : public Component {
 public:
  // For players whose name is not theirs to choose: says so.
  void DisableNickname();

 private:
  void Started() override;

  void EnableAvatar();
  Task<> UpdateInfoAsync();
  // What is wrong with what he has typed, as a term; none when nothing is.
  const char* FindFault() const;

  Ref<Button> avatar;
  Ref<Image> picture;  // on the button
  Ref<Object> pencil;  // shown where he can change it
  Ref<InputField> nickname, slogan;
  Ref<Button> update;
  Ref<AvatarChooserWindow> avatarChooserWindow;  // hidden
  Ref<widgets::CloseAble> closeAble;
  Injected<CurrentUserInfo> _info;
  Injected<shell::ResManager> _resources;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<widgets::ToolTip::Factory> _toolTips;
  std::string _chosenAvatar;  // empty: it stays

  BOOST_DESCRIBE_CLASS(CurrentUserEditorWindow, (Component), (DisableNickname), (),
                       (avatar, picture, pencil, nickname, slogan, update, avatarChooserWindow, closeAble,
                        _info, _resources, _dialogs, _toolTips))
};

}  // namespace tidewheel::account
