#pragma once

#include "account/current_user_info.h"
#include "engine/inject/injected.h"
#include "engine/platform/preferences.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/lobby/games/game_info.h"

namespace tidewheel::slots {

// What a bet has won, for as long as it is still shown. It is kept on the device: who is cut off meanwhile
// has his win all the same, and is told of it when he comes again.
class UnseenWin : public Scoped {
 public:
  UnseenWin(Preferences& preferences, account::CurrentUserInfo& user, shell::DialogWindow::Factory& dialogs)
      : _preferences(preferences), _user(user), _dialogs(dialogs) {}

  void Keep(const shell::GameInfo& game, int64_t amount);
  void Forget();
  Task<> TellAsync();

 private:
  Preferences& _preferences;
  account::CurrentUserInfo& _user;
  shell::DialogWindow::Factory& _dialogs;
};

// For the lobby.
class UnseenWinTeller : public Component {
 private:
  void Started() override { _win->TellAsync().Forget(); }

  Injected<UnseenWin> _win;

  BOOST_DESCRIBE_CLASS(UnseenWinTeller, (Component), (), (), (_win))
};

}  // namespace tidewheel::slots
