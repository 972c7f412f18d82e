/*
 * Shows the migration code with its cost and time left, and lets the player unlock, copy or mail
 * it. Data from the manager runs through Show(), which also starts the countdown; when that ends,
 * the manager asks the server again, and new data starts the round anew.
 */
#include "account/settings/user_account_restore_center.h"

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"
#include "shell/dialogs/open_page.h"

namespace tidewheel::account {

using core::Localized;

void UserAccountRestoreCenter::Created() {
  _manager->Data()
      .Values()
      .Subscribe([this](const std::optional<MigrationData>& data) {
        // None before the server has told: the controls then stay as they are.
        if (data) Show(*data);
      })
      .EndWith(*this);
  _unlockBtn->Clicked().Subscribe([this] { _manager->UnlockCodeAsync().Forget(); }).EndWith(*this);
  _sendEmailBtn->Clicked().Subscribe([this] { SendEmail(); }).EndWith(*this);
}

void UserAccountRestoreCenter::Show(const MigrationData& data) {
  bool hasCode = !data.code.empty();
  // With a code there is nothing to buy, and a cost of 0 offers no unlocking either.
  _unlockBtn->GetObject().SetActive(!hasCode && data.cost > 0);
  _unlockTxt->SetText(Localized("Dialog/cost_gem_to_unlock_code", {{"{N1}", std::to_string(data.cost)}}));
  _gameCodeTxt->GetObject().SetActive(hasCode);
  _gameCodeTxt->SetText(data.code);
  _copyBtn->GetObject().SetActive(hasCode);
  _copyBtn->SetCopyText(data.code);
  ShowTime(data);
}

void UserAccountRestoreCenter::ShowTime(const MigrationData& data) {
  auto show = [this](const char* term, const std::string& time) {
    _timeLeftTxt->SetText(Localized(term, {{"{N1}", time}}));
  };
  // Must come before the return below, or a countdown for the former data would go on writing over
  // the hint.
  _countdown.End();
  if (data.expired_at == 0) {
    // Not begun: an effective_time of 24 puts "24" into the hint.
    return show("Promotions/game_account_timeleft_hint", std::to_string(data.effective_time));
  }
  _countdown = core::Utils::ServerTime()
                   .ObserveCountDown(data.expired_at)
                   .Subscribe(
                       [show](int64_t left) {
                         show("Promotions/game_account_timeleft", core::DateTimeTextMaxWithHour(left));
                       },
                       [this] { _manager->GetCodeState(); });
}

void UserAccountRestoreCenter::SendEmail() {
  const std::optional<MigrationData>& data = _manager->Data().Current();
  // Without a code there is nothing to mail, so a dialog comes instead.
  if (!data || data->code.empty()) return _dialogs->CreateOk(Localized("Dialog/game_account_code_unlock"));
  shell::OpenEmail(*_dialogs, "", Localized("Dialog/game_account_email_subject", {{"{N}", data->code}}));
}

}  // namespace tidewheel::account
