#pragma once

#include "account/current_user_info.h"
#include "engine/ui/graphics/image.h"
#include "slots/room/player.h"

namespace tidewheel::slots {

// Beside a Player: each has a colour of his own, the same on everybody's screen, and the player himself a
// mark.
class Outfit : public Component {
 private:
  void Started() override {
    const InGamePlayerInfo& info = GetObject().Get<Player>()->PlayerInfo();
    for (const Ref<Image>& each : clothes)
      each->SetColor(colors[static_cast<uint64_t>(info.user_info->id) % colors.size()]);
    ownMark->SetActive(info.user_uuid == _user->UuId());
  }

  std::vector<Ref<Image>> clothes;
  std::vector<Color> colors;
  Ref<Object> ownMark;
  Injected<account::CurrentUserInfo> _user;

  BOOST_DESCRIBE_CLASS(Outfit, (Component), (), (), (clothes, colors, ownMark, _user))
};

}  // namespace tidewheel::slots
