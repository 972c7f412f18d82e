/*
 * Fills the player's own profile window when it starts and keeps most of it current. Id,
 * nationality, level and VIP level are written once, while avatar, nickname, slogan and balances
 * are followed through subscriptions that end with the component. The replay list depends on three
 * sources and is set again when one of them changes.
 */
#include "account/people/current_user_profile_window.h"

#include "core/text/number_text.h"
#include "engine/stream/combine.h"

namespace tidewheel::account {

void CurrentUserProfileWindow::Started() {
  const CurrentUserInfo& info = _player->Info;
  const UserInfo user{.uuid = info.UuId(),
                      .id = info.Id(),
                      .avatar = info.Avatar().Current(),
                      .nickname = info.Nickname().Current(),
                      .nationality = info.Nationality()};
  header->SetId(user.id);
  header->SetNationality(user.nationality);
  playerPanel->SetLevel(_player->LevelExp.Level());
  playerPanel->SetVipLevel(_player->Vip.CurrentVip());
  // The parts get the values of this moment. Later changes of avatar or nickname aren't passed on
  // to them from here.
  TellParts(GetObject(), user);

  auto follow = [this](const auto& property, auto show) { property.Values().Subscribe(show).EndWith(*this); };
  follow(info.Avatar(), [this](const std::string& name) { header->SetAvatar(name); });
  follow(info.Nickname(), [this](const std::string& name) { header->SetNickname(name); });
  follow(info.Slogan(), [this](const std::string& text) { playerPanel->SetSlogan(text); });
  follow(_player->Balance.Gem(), [this](int64_t amount) { playerPanel->SetGem(amount); });
  // The returned handler holds its own copy of the label, because it outlives this call and the
  // reference passed in.
  auto showOn = [](const Ref<Text>& label) {
    return [label](int64_t amount) { label->SetText(core::ToShortNumber(static_cast<double>(amount))); };
  };
  follow(_player->Balance.Coin(), showOn(coin));
  follow(_player->Balance.Box(), showOn(box));
  follow(_player->Balance.Chip(), showOn(chip));
  // Nothing is shown until all three sources have given a value. Uuid, id and nationality come
  // from the user captured at the start, avatar and nickname from the streams.
  CombineLatest(_replays->ReplaysObservable(), info.Avatar().Values(), info.Nickname().Values())
      .Subscribe([this, user](const Json& replays, const std::string& avatar, const std::string& nickname) {
        UserInfo owner = user;
        owner.avatar = avatar;
        owner.nickname = nickname;
        playerPanel->SetReplays(replays, owner);
      })
      .EndWith(*this);
}

}  // namespace tidewheel::account
