#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "shell/lobby/player.h"

namespace tidewheel::shell {

// Says which VIP level something takes, and locks it until the player has that.
class VipLockView : public Component {
 public:
  // Below 1 there is none, and nothing shows.
  void SetLockUntil(int level);
  // Whether a tap was for this, because it is locked. The player is told.
  bool HandleClick();

 private:
  Ref<Object> badge, lock;
  Ref<Text> text;
  Injected<IPlayer> _player;
  int _lockedUntil = 0;  // 0 when it is open
  Subscription _vip;

  BOOST_DESCRIBE_CLASS(VipLockView, (Component), (), (), (badge, lock, text, _player))
};

}  // namespace tidewheel::shell
