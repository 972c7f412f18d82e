/*
 * Puts an avatar's picture on each button and reports the avatar when it is clicked.
 */
#include "account/sign_in/avatar_chooser_window.h"

#include "engine/controls/button.h"

namespace tidewheel::account {

void AvatarChooserWindow::Created() {
  for (Button* button : GetObject().GetAllInChildren<Button>(true)) {
    const std::string& avatar = button->GetObject().Name();
    _resources->SetAvatar(button->GetObject().GetNeeded<Image>(), avatar);
    // The handler holds its own copy of the name, as [=] copies what a reference refers to.
    button->Clicked().Subscribe([=, this] { OnAvatarChosen(avatar).Forget(); }).EndWith(*this);
  }
}

}  // namespace tidewheel::account
