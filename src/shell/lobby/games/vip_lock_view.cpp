/*
 * Shows the VIP level that something takes and follows the player's level to lock or open it.
 */
#include "shell/lobby/games/vip_lock_view.h"

namespace tidewheel::shell {

void VipLockView::SetLockUntil(int level) {
  // Cleared before the early return, so a reused view keeps no old lock.
  _lockedUntil = 0;
  _vip.End();
  badge->SetActive(level > 0);
  lock->SetActive(false);
  if (level < 1) return;
  text->SetText("VIP " + std::to_string(level));
  _vip = _player->HasVipLevel(level).Subscribe(*this, [this, level](bool isReached) {
    _lockedUntil = isReached ? 0 : level;
    lock->SetActive(!isReached);
  });
}

bool VipLockView::HandleClick() {
  if (_lockedUntil > 0) _player->RequireVipLevel(_lockedUntil);
  return _lockedUntil > 0;
}

}  // namespace tidewheel::shell
