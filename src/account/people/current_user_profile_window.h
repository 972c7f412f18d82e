#pragma once

#include "account/current_user.h"
#include "account/people/profile_header.h"
#include "account/people/user_profile_panel_player.h"

namespace tidewheel::account {

// The player's own profile. It follows what changes while it is open.
class CurrentUserProfileWindow : public Component {
 private:
  void Started() override;

  Ref<ProfileHeader> header;
  Ref<UserProfilePanel_Player> playerPanel;
  Ref<Text> coin, box, chip;
  Injected<CurrentUser> _player;
  Injected<IUploadedReplays> _replays;

  BOOST_DESCRIBE_CLASS(CurrentUserProfileWindow, (Component), (), (),
                       (header, playerPanel, coin, box, chip, _player, _replays))
};

}  // namespace tidewheel::account
