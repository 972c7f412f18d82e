/*
 * Rushes a show to its end on a click, then tells the subscribers.
 */
#include "store/bank/skip_button.h"

#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/tween/tweens.h"

namespace tidewheel::store {

void SkipButton::Created() {
  button->Clicked().Subscribe([this] { Skip(); }).EndWith(*this);
}

void SkipButton::Destroyed() {
  // Runs even if nothing was skipped, so muted groups never outlast the button.
  for (const std::string& group : sounds) core::Utils::AudioManager().UnmuteGroup(group);
}

void SkipButton::Skip() {
  GetObject().SetActive(false);
  for (const std::string& group : sounds) core::Utils::AudioManager().MuteGroup(group);
  animator->SetSpeed(100);
  // Without a tag there is no group of tweens to complete.
  if (!tweens.empty()) Tweens::Complete(tweens);
  Skipped.Send();
}

}  // namespace tidewheel::store
