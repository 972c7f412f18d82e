/*
 * Follows the avatar and the nickname in CurrentUserInfo and puts each value on the bar, until the
 * bar goes.
 */
#include "account/player_bar.h"

namespace tidewheel::account {

void PlayerBar::Created() {
  _info->Avatar()
      .Values()
      .Subscribe([this](const std::string& name) { _resources->SetAvatar(*avatar, name); })
      .EndWith(*this);
  _info->Nickname()
      .Values()
      .Subscribe([this](const std::string& name) { nickname->SetText(name); })
      .EndWith(*this);
}

}  // namespace tidewheel::account
