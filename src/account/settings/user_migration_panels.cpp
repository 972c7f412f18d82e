/*
 * Takes a code typed on the new device through to its use: the apply panel asks whose it is, the
 * answering event makes a submit panel, and that shows both accounts before the code is submitted.
 */
#include "account/settings/user_migration_panels.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"

namespace tidewheel::account {

void UserMigrationAccount::Render(const UserMigrationSubmitData& account) {
  _resources->SetAvatar(*_oldAvatar, account.old_avatar);
  _oldId->SetText(std::to_string(account.old_id));
  _oldNickName->SetText(account.old_nickname);
  _oldLevel->SetText(std::to_string(account.old_level));
  _oldCoin->SetText(core::ToThousandFormatString(account.old_coin));
  _oldGem->SetText(std::to_string(account.old_gem));
  // Level 3 looks up the term "v2_vip_3".
  _oldVip->SetText(core::Localized("v2_vip_" + std::to_string(account.old_vip_level)));
  _oldBox->SetText(std::to_string(account.old_box));
}

void UserMigrationSubmitPanel::Created() {
  _submitBtn->Clicked().Subscribe([this] { _manager->SubmitMigration(_code); }).EndWith(*this);
}

void UserMigrationSubmitPanel::Render(const UserMigrationSubmitData& account, std::string code) {
  // Kept for the click, which comes after this call.
  _code = std::move(code);
  _gained->Render(account);
  // The same fields describe this device's account here, whatever their names say. They are read
  // once and don't follow later changes; the initializers must keep the order in which the struct
  // declares them.
  _givenUp->Render({.old_id = _player->UserId(),
                    .old_nickname = _player->Info.Nickname().Current(),
                    .old_avatar = _player->Info.Avatar().Current(),
                    .old_level = _player->Level(),
                    .old_vip_level = _player->Vip.CurrentVip().Level,
                    .old_coin = _player->Balance.Coin().Current(),
                    .old_gem = _player->Balance.Gem().Current(),
                    .old_box = _player->Balance.Box().Current()});
}

void UserMigrationApplyPanel::Created() {
  _applyBtn->Clicked()
      .Subscribe([this] {
        // Noted now, since the field can be edited before the answer comes.
        _code = _inputField->GetText();
        _manager->RequestAccountInfo(_code);
      })
      .EndWith(*this);
  _events->Register(
      "render_migration_user",
      {*this, [this](const UserMigrationSubmitData& account) {
         _objects->Create<UserMigrationSubmitPanel>(*_migrationSubmitPanel).Render(account, _code);
       }});
}

}  // namespace tidewheel::account
