#pragma once

#include "account/levels/vip_grade_view.h"
#include "account/store_windows.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::store {

// How far the player is on his way to the next VIP grade.
class StoreVipController : public Component {
 private:
  void Started() override;
  void Set();

  Ref<account::VipGradeView> current, next;
  Ref<Text> progressText;
  Ref<Image> progressBar;
  Ref<Button> infoButton;
  Injected<account::CurrentUserVip> _vip;
  Injected<account::IStoreWindows> _store;

  BOOST_DESCRIBE_CLASS(StoreVipController, (Component), (), (),
                       (current, next, progressText, progressBar, infoButton, _vip, _store))
};

// A button that explains what VIPs get.
class VipInfoMessage : public Component {
 private:
  void Started() override;

  Ref<Button> _infoButton;
  std::string _infoLanguage;  // a term
  Ref<Object> _toolTip;       // its template
  Injected<widgets::ToolTip::Factory> _tipFactory;

  BOOST_DESCRIBE_CLASS(VipInfoMessage, (Component), (), (),
                       (_infoButton, _infoLanguage, _toolTip, _tipFactory))
};

}  // namespace tidewheel::store
