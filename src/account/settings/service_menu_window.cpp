/*
 * Fills a row for each way to reach customer service and gives its button something to do. Values
 * from the service go through Show() to the rows, while the opening buttons read the contacts
 * themselves when clicked.
 */
#include "account/settings/service_menu_window.h"

#include "core/text/localize_manager.h"
#include "shell/dialogs/open_page.h"
#include "widgets/buttons/copy_button.h"

namespace tidewheel::account {
namespace {

// Without an address there is no row.
void ShowItem(const ServiceMenuItem& item, const std::string& account, const std::string& address) {
  item.row->SetActive(!address.empty());
  item.account->SetText(account);
}

// Here the account is its own address, so an empty one hides the row.
void ShowToCopy(const ServiceMenuItem& item, const std::string& account) {
  ShowItem(item, account, account);
  item.button->GetObject().GetNeeded<widgets::CopyButton>().SetCopyText(account);
}

}  // namespace

void ServiceMenuWindow::Created() {
  _serviceMenu->Accounts()
      .Values()
      .Subscribe([this](const ServiceAccounts& accounts) { Show(accounts); })
      .EndWith(*this);
  // Asked after subscribing, so that the answer finds Show() listening.
  _serviceMenu->RequestUpdateServiceAccount();

  // Takes a pointer to a field, not its text: the click looks it up in the contacts of that
  // moment. The lambda copies the pointer, as the parameter is gone by then.
  auto opens = [this](const ServiceMenuItem& item, std::string ServiceAccounts::*address) {
    item.button->Clicked()
        .Subscribe(
            [=, this] { shell::OpenPage(*_urls, *_dialogs, _serviceMenu->Accounts().Current().*address); })
        .EndWith(*this);
  };
  opens(_fbItem, &ServiceAccounts::fb_url);
  opens(_webItem, &ServiceAccounts::web_url);
  _emailItem.button->Clicked()
      .Subscribe(
          [this] { shell::OpenEmail(*_dialogs, _serviceMenu->Accounts().Current().email_account, ""); })
      .EndWith(*this);
}

void ServiceMenuWindow::Show(const ServiceAccounts& accounts) {
  ShowToCopy(_weChatItem, accounts.wechat_account);
  ShowToCopy(_lineItem, accounts.line_account);
  ShowItem(_fbItem, accounts.fb_account, accounts.fb_url);
  ShowItem(_webItem, accounts.web_page, accounts.web_url);
  ShowItem(_emailItem, accounts.email_account, accounts.email_account);
  _serviceOnlineTimeHintTxt->SetText(
      core::Localized("Widgets/service_online_time",
                      {{"{N1}", accounts.online_time_start}, {"{N2}", accounts.online_time_end}}));
  // The start time alone decides whether the hint is seen.
  _serviceOnlineTimeHintTxt->GetObject().SetActive(!accounts.online_time_start.empty());
}

}  // namespace tidewheel::account
