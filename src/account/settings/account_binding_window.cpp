/*
 * Wires the window of account choices and the form for e-mail. The helper offer shows a button if
 * its account is available and ties it to one Bind method, whose task is held in _binding. For
 * e-mail only the visibility is set here, since that binding starts from InputEmailWindow.
 */
#include "account/settings/account_binding_window.h"

namespace tidewheel::account {

void AccountBindingWindow::Created() {
  auto offer = [this](Button& item, bool isOffered, Task<> (AccountBindingManager::*bind)()) {
    item.GetObject().SetActive(isOffered);
    item.Clicked()
        .Subscribe([=, this] {
          // The former attempt is cancelled before the next starts, so that its late answer
          // doesn't ask for a reboot into the wrong account.
          _binding.Cancel();
          _binding = ((*_manager).*bind)();
        })
        .EndWith(*this);
  };
  offer(*itemFb, _settings->useFacebook, &AccountBindingManager::BindFb);
  offer(*itemWeChat, _settings->useWeChat, &AccountBindingManager::BindWeChat);
  offer(*itemApple, _settings->useApple && _apple->IsOnThisPhone(), &AccountBindingManager::BindApple);
  itemEmail->GetObject().SetActive(_settings->useEmail);
}

void InputEmailWindow::Created() {
  bind->Clicked()
      .Subscribe([this] { _manager->BindEmail(inputEmail->GetText(), inputPassword->GetText()).Forget(); })
      .EndWith(*this);
  showPassword->ValueChanged()
      .Subscribe([this](bool isOn) { inputPassword->SetKind(isOn ? TextKind::Any : TextKind::Password); })
      .EndWith(*this);
}

}  // namespace tidewheel::account
