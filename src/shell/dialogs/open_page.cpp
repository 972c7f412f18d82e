#include "shell/dialogs/open_page.h"

#include "core/text/localize_manager.h"

namespace tidewheel::shell {

void OpenPage(IUrlOpener& urls, DialogWindow::Factory& dialogs, const std::string& url) {
  if (!urls.Open(url)) dialogs.CreateOk(core::Localized("open_address_yourself", {{"{N}", url}}));
}

}  // namespace tidewheel::shell
