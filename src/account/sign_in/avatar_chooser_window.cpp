#include "account/sign_in/avatar_chooser_window.h"

#include "core/scene/scene_objects.h"

namespace tidewheel::account {

void AvatarChooserWindow::Created() {
  for (Button* button : GetObject().GetAllInChildren<Button>(true)) {
    const std::string& avatar = button->GetObject().Name();
    _resources->SetAvatar(core::GetNeeded<Image>(button->GetObject()), avatar);
    button->Clicked().Subscribe([=, this] { OnAvatarChosen(avatar).Forget(); }).EndWith(*this);
  }
}

}  // namespace tidewheel::account
