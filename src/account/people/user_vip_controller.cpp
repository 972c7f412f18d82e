/*
 * Opens the store's VIP table when the info button is clicked.
 */
#include "account/people/user_vip_controller.h"

namespace tidewheel::account {

void UserVipController::Started() {
  _vipInfo->Clicked().Subscribe([this] { _store->OpenVipTable(); }).EndWith(*this);
}

}  // namespace tidewheel::account
