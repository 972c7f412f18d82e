#pragma once

#include "account/levels/vip_grade_view.h"
#include "account/store_windows.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"

namespace tidewheel::account {

// A player's VIP grade, and the way to what the grades bring.
class UserVipController : public Component {
 public:
  void Set(Vip vip) { _grade->Set(vip); }

 private:
  void Started() override;

  Ref<VipGradeView> _grade;
  Ref<Button> _vipInfo;
  Injected<IStoreWindows> _store;

  BOOST_DESCRIBE_CLASS(UserVipController, (Component), (), (), (_grade, _vipInfo, _store))
};

}  // namespace tidewheel::account
