/*
 * Copies the dialog's template into the world, fills in the texts and waits for the first press of
 * OK, which ends the task and destroys the window.
 */
#include "shell/dialog_window.h"

#include "core/localize_manager.h"

namespace tidewheel::shell {

Task<> DialogWindow::Factory::CreateOkAsync(std::string title, std::string message, std::string ok) {
  DialogWindow& window = World::Get().Copy(*_template->Get<DialogWindow>());
  if (ok.empty()) ok = core::Localized("ok");
  co_await window.ShowOkAsync(std::move(title), std::move(message), std::move(ok));
}

Task<> DialogWindow::ShowOkAsync(std::string title, std::string message, std::string ok) {
  titleText->SetText(title);
  messageText->SetText(message);
  okText->SetText(ok);
  // The window has two buttons, but here there is nothing to decline.
  cancelButton->GetObject().SetActive(false);
  co_await okButton->Clicked().First();
  GetObject().Destroy();
}

}  // namespace tidewheel::shell
