#pragma once

#include <string>

#include "engine/platform/url_opener.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::shell {

// Opens a page outside of the game. Where nothing opens it, the player is shown its address.
void OpenPage(IUrlOpener& urls, DialogWindow::Factory& dialogs, const std::string& url);

}  // namespace tidewheel::shell
