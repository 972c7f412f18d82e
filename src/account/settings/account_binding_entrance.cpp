/*
 * Sets up three entrances to account binding, each by whether the user type is Device, which means
 * that the game isn't bound yet. The type is read once, in Created. The first entrance makes its
 * button log out or open the binding window; the other two register with RemindWhile and then hide
 * or come to rest for a bound player.
 */
#include "account/settings/account_binding_entrance.h"

#include "core/text/localize_manager.h"
#include "core/utils.h"

namespace tidewheel::account {
namespace {

// The number of its icon.
size_t IconOf(UserType type) {
  switch (type) {
    case UserType::Facebook:
      return 1;
    case UserType::WeChat:
      return 2;
    case UserType::Apple:
      return 3;
    default:
      // E-mail lands here, its icon being the first. So would Device, but the icon is asked for
      // only when the game is bound.
      return 0;
  }
}

}  // namespace

void AccountBindingEntrance::Created() {
  UserType type = _player->UserType();
  bool isBound = type != UserType::Device;
  currentAccountPanel->SetActive(isBound && type != UserType::Apple);
  imgCurrentLogo->GetObject().SetActive(isBound);
  if (isBound) {
    // Apple's index of 3 needs four icons in the list, as at() throws when the index is past the
    // end.
    imgCurrentLogo->SetSprite(BindingTypeIcons.at(IconOf(type)));
    txtCurrent->SetText(type == UserType::Email ? _player->Email() : _player->Nickname().Current());
  }
  core::Utils::LocalizeManager()
      .Subscribe(isBound ? "Widgets/setting_logout" : "bind",
                 [this](const std::string& title) { btnTitle->SetText(title); })
      .EndWith(*this);
  button->Clicked()
      .Subscribe([this, isBound] {
        if (isBound) {
          _manager->Logout().Forget();
        } else {
          _manager->OpenWindow();
        }
      })
      .EndWith(*this);
}

void AccountBindingEntranceStyle2::Created() {
  _manager->RemindWhile(*this);
  entrance->Clicked().Subscribe([this] { _manager->OpenWindow(); }).EndWith(*this);
  if (_player->UserType() != UserType::Device) GetObject().SetActive(false);
}

void BankAndBindingEntrance::Created() {
  _manager->RemindWhile(*this);
  if (_player->UserType() == UserType::Device) return;
  // Switched off before the position is set, so that the animation doesn't move the root away from
  // zero again.
  _animator->SetOn(false);
  rootTransform->SetLocalPosition({});
}

}  // namespace tidewheel::account
