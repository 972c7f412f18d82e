#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/stream/subject.h"

namespace tidewheel::store {

// Brings a show to its end, and hides: the animation rushes, the tweens complete, and the show's sounds stay
// unheard until the button is gone with its window.
class SkipButton : public Component {
 public:
  // The tag that the show's tweens are to have.
  const std::string& Tag() const { return tweens; }
  Signal Skipped;

 private:
  void Created() override;
  void Destroyed() override;
  void Skip();

  Ref<Button> button;
  Ref<Animator> animator;
  std::string tweens;
  std::vector<std::string> sounds;  // groups

  BOOST_DESCRIBE_CLASS(SkipButton, (Component), (), (), (button, animator, tweens, sounds))
};

}  // namespace tidewheel::store
