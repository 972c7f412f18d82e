#pragma once

#include "account/people/user_replays_view.h"
#include "account/people/user_vip_controller.h"

namespace tidewheel::account {

// What there is to see of a player, on his own profile and for others.
class UserProfilePanel_Player : public Component {
 public:
  void SetLevel(int value) { level->SetText(std::to_string(value)); }
  void SetGem(int64_t amount);
  void SetSlogan(const std::string& text);
  void SetVipLevel(Vip vip) { userVip->Set(vip); }
  void SetReplays(const Json& list, const UserInfo& owner) { replays->SetReplays(list, owner); }

 private:
  Ref<Text> level, gem, slogan;
  Ref<UserVipController> userVip;  // only on the own profile
  Ref<UserReplaysView> replays;

  BOOST_DESCRIBE_CLASS(UserProfilePanel_Player, (Component), (), (), (level, gem, slogan, userVip, replays))
};

}  // namespace tidewheel::account
