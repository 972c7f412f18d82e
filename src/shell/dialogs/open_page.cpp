#include "shell/dialogs/open_page.h"

#include "core/helper.h"
#include "core/text/localize_manager.h"

namespace tidewheel::shell {

bool OpenPage(IUrlOpener& urls, DialogWindow::Factory& dialogs, const std::string& url) {
  const bool isOpen = urls.Open(url);
  if (!isOpen) dialogs.CreateOk(core::Localized("open_address_yourself", {{"{N}", url}}));
  return isOpen;
}

void OpenEmail(DialogWindow::Factory& dialogs, std::string_view address, std::string_view subject,
               std::string_view body) {
  if (!core::OpenEmail(address, subject, body)) dialogs.CreateOk(core::Localized("no_mail_program"));
}

}  // namespace tidewheel::shell
