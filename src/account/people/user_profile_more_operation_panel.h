#pragma once

#include "account/people/current_user_block_list_manager.h"
#include "account/people/profile_parts.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "widgets/buttons/copy_button.h"

namespace tidewheel::account {

// A menu of what can be done about another player. It hides when something was chosen.
class UserProfileMoreOperationPanel : public Component, public IProfilePart {
 public:
  void SetUser(const UserInfo& user) override;
  void Show() { GetObject().SetActive(true); }
  void Hide() { GetObject().SetActive(false); }

 private:
  void Created() override;
  void Enabled() override;

  void ShowBlock();
  Task<> UnfriendAsync();
  void Report();
  Task<> BlockAsync();
  // Whether he means it. `what` is a term, and so is its "_hint".
  Task<bool> ConfirmAsync(std::string what);

  Ref<Button> unfriend, report, block;
  Ref<Text> blockText;
  Ref<widgets::CopyButton> copy;
  Injected<IFriends> _friends;
  Injected<CurrentUserBlockListManager> _blockList;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<shell::GameObjectFactory> _objects;
  int64_t _userId = 0;

  BOOST_DESCRIBE_CLASS(UserProfileMoreOperationPanel, (Component), (Show, Hide), (),
                       (unfriend, report, block, blockText, copy, _friends, _blockList, _dialogs, _objects))
};

}  // namespace tidewheel::account
