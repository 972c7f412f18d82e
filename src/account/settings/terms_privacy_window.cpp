/*
 * Labels the tabs of the terms window in capitals, and opens that window on a chosen tab from a
 * button.
 */
#include "account/settings/terms_privacy_window.h"

#include "core/text/localize_manager.h"

namespace tidewheel::account {
namespace {

std::string UpperCase(std::string text) {
  for (char& c : text) {
    // Changes ASCII letters only, so the bytes of é in UTF-8 stay whole.
    if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
  }
  return text;
}

}  // namespace

void TermsPrivacyWindow::Created() {
  for (int i = 0; i < static_cast<int>(tabs->GetTabs().size()); ++i) {
    tabs->SetLabel(i, UpperCase(core::Localized(tabs->GetTabs()[i].name)));
  }
}

void TermsPrivacyWindowEntrance::Created() {
  auto open = [this] {
    // Copies tab, so that setting up the window doesn't need this component.
    _objects->ShowTaskAsync<TermsPrivacyWindow>([tab = tab](auto& window) { window.SetTab(tab); }).Forget();
  };
  entrance->Clicked().Subscribe(open).EndWith(*this);
}

}  // namespace tidewheel::account
