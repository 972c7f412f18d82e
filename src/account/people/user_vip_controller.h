#pragma once

#include "account/current_user_vip.h"
#include "account/store_windows.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace tidewheel::account {

// A player's VIP grade, and the way to what the grades bring.
class UserVipController : public Component {
 public:
  void Set(Vip vip);

 private:
  void Started() override;

  Ref<Image> _vipLevelImg;
  Ref<Text> _vipName;
  Ref<Button> _vipInfo;         // not there without a table of the grades
  std::vector<Sprite> _badges;  // by levels; the last one is for all above
  InjectedIfBound<IStoreWindows> _store;

  BOOST_DESCRIBE_CLASS(UserVipController, (Component), (), (),
                       (_vipLevelImg, _vipName, _vipInfo, _badges, _store))
};

}  // namespace tidewheel::account
