/*
 * Opens the player's own profile on a click, and keeps the picture and name shown here in step
 * with his info.
 */
#include "account/people/current_user_profile_entrance.h"

namespace tidewheel::account {

void CurrentUserProfileEntrance::Started() {
  entrance->Clicked().Subscribe([this] { _profiles->Create(_info->Id()); }).EndWith(*this);
  _info->Avatar()
      .Values()
      .Subscribe([this](const std::string& name) { _resources->SetAvatar(*avatar, name); })
      .EndWith(*this);
  // The name is optional; the picture works without it.
  if (!nickname) return;
  _info->Nickname()
      .Values()
      .Subscribe([this](const std::string& name) { nickname->SetText(name); })
      .EndWith(*this);
}

}  // namespace tidewheel::account
