/*
 * Fills the controls once from the player's current info, then lets him edit them freely. A
 * picture chosen here is only previewed and remembered; nothing is sent until the update button
 * runs UpdateInfoAsync. That checks the texts, sends them with the picture, if one was chosen, and
 * closes the window on success.
 */
#include "account/people/current_user_editor_window.h"

#include "core/text/localize_manager.h"
#include "core/text/text_length.h"

namespace tidewheel::account {
namespace {

// As the server counts: in UTF-16, without the spaces around it.
int LengthOf(std::string_view text) { return core::Utf16Length(core::TrimWhiteSpace(text)); }

}  // namespace

void CurrentUserEditorWindow::Started() {
  _resources->SetAvatar(*picture, _info->Avatar().Current());
  nickname->SetText(_info->Nickname().Current());
  slogan->SetText(_info->Slogan().Current());
  update->Clicked().Subscribe([this] { return UpdateInfoAsync(); }).EndWith(*this);
  UserType type = _info->UserType();
  if (type == UserType::Device || type == UserType::Email) EnableAvatar();
}

void CurrentUserEditorWindow::EnableAvatar() {
  pencil->SetActive(true);
  Ref<Object> chooser = avatarChooserWindow->GetObject();
  avatar->Clicked().Subscribe([chooser] { chooser->SetActive(!chooser->IsActive()); }).EndWith(*this);
  avatarChooserWindow->OnAvatarChosen = {*this, [this, chooser](const std::string& name) {
                                           _chosenAvatar = name;
                                           chooser->SetActive(false);
                                           _resources->SetAvatar(*picture, name);
                                         }};
}

void CurrentUserEditorWindow::DisableNickname() {
  nickname->SetInteractable(false);
  _toolTips->Create(widgets::TipType::LeftUp)
      .Render(core::Localized("guest_cannot_edit_nickname"), nickname->GetObject().Position(), 1.5);
}

// The name is checked first, so he is told of one fault at a time. The limits themselves are
// allowed: 2 to 30 units for the name, up to 40 for the slogan, which may be empty. " Al " counts
// as 2 and passes.
const char* CurrentUserEditorWindow::FindFault() const {
  int length = LengthOf(nickname->GetText());
  if (length < 2) return "nickname_too_short";
  if (length > 30) return "nickname_too_long";
  return LengthOf(slogan->GetText()) > 40 ? "slogan_too_long" : nullptr;
}

Task<> CurrentUserEditorWindow::UpdateInfoAsync() {
  if (const char* fault = FindFault()) {
    _dialogs->CreateOk(core::Localized(fault));
    co_return;
  }
  WebFields fields = {{"slogan", slogan->GetText()}, {"nickname", nickname->GetText()}};
  if (!_chosenAvatar.empty()) fields.emplace_back("avatar", _chosenAvatar);
  // On failure the window stays open with what he has typed, so he can try again.
  if (!co_await _info->UpdateProfile(std::move(fields))) co_return;
  _toolTips->Create(widgets::TipType::Middle).Render(core::Localized("update_success"), 1.5);
  closeAble->Close();
}

}  // namespace tidewheel::account
