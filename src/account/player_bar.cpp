#include "account/player_bar.h"

#include "core/number_text.h"
#include "core/running_number.h"

namespace tidewheel::account {

void PlayerBar::Created() {
  _player->Info.Avatar()
      .Values()
      .Subscribe([this](const std::string& name) { _resources->SetAvatar(*avatar, name); })
      .EndWith(*this);
  _player->Info.Nickname()
      .Values()
      .Subscribe([this](const std::string& name) { nickname->SetText(name); })
      .EndWith(*this);
  _player->LevelExp.LevelObservable()
      .Subscribe([this](int now) { level->SetText(std::to_string(now)); })
      .EndWith(*this);
  auto show = [this](const ReadOnlyProperty<int64_t>& balance, Ref<Text> text) {
    text->SetText(core::ToThousandFormatString(balance.Current()));
    balance.Changes().Subscribe([text](int64_t now) { core::RenderRunningNumber(text, now); }).EndWith(*this);
  };
  show(_player->Balance.Coin(), coin);
  show(_player->Balance.Gem(), gem);
}

}  // namespace tidewheel::account
