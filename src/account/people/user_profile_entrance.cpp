/*
 * Shows a player who is given either with all his data or by uuid alone. Both ways first call
 * ResetAll, which stops following and looking up the previous player, so his late answer can't
 * overwrite the new one. With a uuid, each matching change in UserDataSource starts a new lookup,
 * whose result goes through Show.
 */
#include "account/people/user_profile_entrance.h"

#include "core/retry.h"

namespace tidewheel::account {

void UserProfileEntrance::Created() {
  if (!entrance) return;
  // One subscription serves every player shown later, because the id is read at the tap.
  entrance->Clicked()
      .Subscribe([this] {
        if (_userId) _profiles->Create(_userId);
      })
      .EndWith(*this);
}

void UserProfileEntrance::SetData(const std::string& avatarName, const std::string& name, int64_t userId,
                                  const std::string& nation) {
  ResetAll();
  Show(avatarName, name, userId, nation);
}

void UserProfileEntrance::SetData(const std::string& uuid) {
  ResetAll();
  if (uuid.empty()) return;
  // StartWith sends the uuid itself through the same handler first, so the first lookup and later
  // ones share one path.
  _changes = _users->Changed().StartWith(uuid).Subscribe(*this, [this, uuid](const std::string& changed) {
    if (changed != uuid) return;
    _lookUp.Cancel();
    _lookUp = LookUpAsync(uuid);
  });
}

void UserProfileEntrance::ResetAll() {
  _changes.End();
  _lookUp.Cancel();
  _uuidInfo.Set({});
  Show({}, {}, 0, {});
}

void UserProfileEntrance::SetNicknameColor(Color color) {
  if (nickname) nickname->SetColor(color);
}

Task<> UserProfileEntrance::LookUpAsync(std::string uuid) {
  // The lines below read the user without a check: they count on the retry to return only when
  // there is one.
  auto user = co_await core::RetryAsync([this, uuid] { return _users->GetBriefInfoAsync(uuid); }, 3);
  _uuidInfo.Set(user);
  Show(user->avatar, user->nickname, user->id, user->nationality);
}

void UserProfileEntrance::Show(const std::string& avatarName, const std::string& name, int64_t userId,
                               const std::string& nation) {
  if (avatar) _resources->SetAvatar(*avatar, avatarName);
  if (nickname) nickname->SetText(name);
  if (flag) _resources->SetNationalFlag(*flag, nation);
  _userId = userId;
}

}  // namespace tidewheel::account
