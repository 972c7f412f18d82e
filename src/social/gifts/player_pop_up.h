#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/tween/tween.h"
#include "social/gifts/gift_windows.h"

namespace tidewheel::social {

// A player's picture and the way to a gift for him, which slide out from behind a mask.
class PlayerPopUpWidget : public Component {
 public:
  void SetTargetUserInfo(int64_t userId, const std::string& avatar);
  void Show() { SlideTo(0); }
  Tween Hide() { return SlideTo(popUpTransform->Size().y); }

 private:
  Tween SlideTo(float y);

  Ref<Object> popUpTransform;
  Ref<GiftGivingEntrance> sendGiftEntrance;
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Tween _slide;

  BOOST_DESCRIBE_CLASS(PlayerPopUpWidget, (Component), (), (),
                       (popUpTransform, sendGiftEntrance, userProfileEntrance))
};

// Shows that at a place of the world, until one of its buttons is pressed.
class PlayerPopUpPanel : public Component {
 public:
  void PopUp(int64_t userId, const std::string& avatar, Vector3 position);
  void Hide();

 private:
  void Created() override;

  std::vector<Ref<Button>> hideButtons;
  Ref<PlayerPopUpWidget> widget;

  BOOST_DESCRIBE_CLASS(PlayerPopUpPanel, (Component), (), (), (hideButtons, widget))
};

}  // namespace tidewheel::social
