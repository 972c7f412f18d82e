/*
 * Sends the typed invite code to the server when the button is clicked. An empty field gets a
 * message and no call; any other text goes out just as it was typed.
 */
#include "account/settings/invite_reward_window.h"

#include "core/text/localize_manager.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {

void InviteRewardWindow::Created() {
  _getRewardBtn->Clicked().Subscribe([this] { GetReward(); }).EndWith(*this);
}

void InviteRewardWindow::GetReward() {
  const std::string& code = _inputField->GetText();
  if (code.empty()) return _dialogs->CreateOk(core::Localized("格式不正确"));
  // The outcome isn't handled here: nothing is awaited, and the window stays open.
  net::RunFromServer(*_httpClient, {.api = "get_invite_reward",
                                    .httpMethod = "PUT",
                                    .parameters = {{"invite_code", code}},
                                    .isBusy = true,
                                    .isSentOnce = true});
}

}  // namespace tidewheel::account
