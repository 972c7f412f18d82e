/*
 * Offers actions on the user given to SetUser, who must be set before the panel is enabled, as
 * Enabled reads his id. Unfriending and blocking ask for confirmation, and a refusal leaves the
 * menu open; reporting and unblocking go ahead at once. A completed choice hides the menu.
 */
#include "account/people/user_profile_more_operation_panel.h"

#include "account/people/report_window.h"
#include "core/text/localize_manager.h"

namespace tidewheel::account {

void UserProfileMoreOperationPanel::Created() {
  unfriend->Clicked().Subscribe([this] { return UnfriendAsync(); }).EndWith(*this);
  report->Clicked().Subscribe([this] { Report(); }).EndWith(*this);
  block->Clicked().Subscribe([this] { return BlockAsync(); }).EndWith(*this);
  _blockList->BlockList().Changes().Subscribe([this] { ShowBlock(); }).EndWith(*this);
}

// Friendship is read only here, on each enabling, while the block text also follows changes of the
// list.
void UserProfileMoreOperationPanel::Enabled() {
  unfriend->SetInteractable(_friends->IsFriend(_userId));
  ShowBlock();
}

void UserProfileMoreOperationPanel::ShowBlock() {
  blockText->SetText(core::Localized(_blockList->IsBlocked(_userId) ? "Widgets/unblock" : "Widgets/block"));
}

void UserProfileMoreOperationPanel::SetUser(const UserInfo& user) {
  _userId = user.id;
  copy->SetCopyText(std::to_string(user.id));
}

Task<> UserProfileMoreOperationPanel::UnfriendAsync() {
  if (!co_await ConfirmAsync("Widgets/unfriend")) co_return;
  _friends->Unfriend(_userId);
  Hide();
}

void UserProfileMoreOperationPanel::Report() {
  // The id is copied into the callback, since the window is made asynchronously and this panel's
  // id may have changed by then.
  _objects->ShowTaskAsync<ReportWindow>([id = _userId](auto& window) { window.SetUserId(id); }).Forget();
  Hide();
}

Task<> UserProfileMoreOperationPanel::BlockAsync() {
  if (_blockList->IsBlocked(_userId)) {
    _blockList->Unblock(_userId);
  } else {
    if (!co_await ConfirmAsync("Widgets/block")) co_return;
    _blockList->Block(_userId);
  }
  Hide();
}

// For "Widgets/block" and user 42, the title is that term and the message is "Widgets/block_hint"
// with {N} replaced by "UID:42".
Task<bool> UserProfileMoreOperationPanel::ConfirmAsync(std::string what) {
  std::string player = "UID:" + std::to_string(_userId);
  return _dialogs->CreateOkCancelAsync(core::Localized(what),
                                       core::Localized(what + "_hint", {{"{N}", player}}));
}

}  // namespace tidewheel::account
