#include "account/people/user_vip_controller.h"

#include <algorithm>

#include "core/helper.h"
#include "core/localize_manager.h"

namespace tidewheel::account {

void UserVipController::Started() {
  _vipInfo->GetObject().SetActive(static_cast<bool>(_store));
  _vipInfo->Clicked().Subscribe([this] { _store->OpenVipTable(); }).EndWith(*this);
}

void UserVipController::Set(Vip vip) {
  _vipLevelImg->SetSprite(_badges.at(std::clamp(vip.Level, 0, static_cast<int>(_badges.size()) - 1)));
  std::string name = core::Localized("v2_vip_" + std::to_string(vip.Level));
  if (vip.Level > 0) name += " " + core::RomaText(vip.SubLevel + 1);
  _vipName->SetText(name);
}

}  // namespace tidewheel::account
