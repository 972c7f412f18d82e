/*
 * Binds the texts and the picture of the bar to the player's properties, with subscriptions that
 * end with the bar.
 */
#include "shell/lobby/player_bar.h"

#include "core/number_text.h"
#include "core/running_number.h"

namespace tidewheel::shell {

void PlayerBar::Created() {
  _player->Info.Values()
      .Subscribe([this](const net::UserInfo& info) {
        _resources->SetAvatar(*avatar, info.avatar);
        nickname->SetText(info.nickname);
      })
      .EndWith(*this);
  _player->PlayerLevel.Values()
      .Subscribe([this](int now) { level->SetText(std::to_string(now)); })
      .EndWith(*this);
  // The first amounts are written straight away, so the bar doesn't roll up when it appears; only
  // later changes go through the running number.
  coin->SetText(core::ToThousandFormatString(_player->Balance.Current().coin));
  gem->SetText(core::ToThousandFormatString(_player->Balance.Current().gem));
  _player->Balance.Changes()
      .Subscribe([this](const net::BalanceData& now) {
        core::RenderRunningNumber(coin, now.coin);
        core::RenderRunningNumber(gem, now.gem);
      })
      .EndWith(*this);
}

}  // namespace tidewheel::shell
