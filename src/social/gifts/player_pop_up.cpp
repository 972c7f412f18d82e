/*
 * Slides a player's picture and gift button into view and out again; the panel places the widget
 * and switches itself on and off around the slide.
 */
#include "social/gifts/player_pop_up.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::social {

void PlayerPopUpWidget::SetTargetUserInfo(int64_t userId, const std::string& avatar) {
  sendGiftEntrance->SetReceiverId(userId);
  userProfileEntrance->SetData(avatar, userId);
}

Tween PlayerPopUpWidget::SlideTo(float y) {
  // Ends a slide still under way, or two tweens would pull at the same y.
  _slide.Kill();
  return _slide = TweenAnchoredY(popUpTransform, y, 0.5);
}

void PlayerPopUpPanel::Created() {
  for (const Ref<Button>& each : hideButtons) each->Clicked().Subscribe([this] { Hide(); }).EndWith(*this);
}

void PlayerPopUpPanel::PopUp(int64_t userId, const std::string& avatar, Vector3 position) {
  GetObject().SetActive(true);
  widget->SetTargetUserInfo(userId, avatar);
  widget->GetObject().SetPosition(position);
  widget->Show();
}

void PlayerPopUpPanel::Hide() {
  // Stays active until the slide is over, else it would vanish at once.
  widget->Hide().OnComplete({*this, [this] { GetObject().SetActive(false); }});
}

}  // namespace tidewheel::social
