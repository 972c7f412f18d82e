#pragma once

#include <string>
#include <string_view>

#include "engine/platform/url_opener.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::shell {

// Opens a page outside of the game. Where nothing opens it, the player is shown its address; whether it is
// open.
bool OpenPage(IUrlOpener& urls, DialogWindow::Factory& dialogs, const std::string& url);
// Begins a letter in the player's mail program. Where there is none, he is told so.
void OpenEmail(DialogWindow::Factory& dialogs, std::string_view address, std::string_view subject,
               std::string_view body = {});

}  // namespace tidewheel::shell
