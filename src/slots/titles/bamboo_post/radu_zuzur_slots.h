#pragma once

#include "slots/legacy/machine/slots.h"
#include "slots/titles/common/cells/win_frames.h"

namespace tidewheel::bamboo_post {

// Tells before the reels stop which letters are about to turn wild.
class RaduZuzurSlots : public legacy::Slots {
 protected:
  void BeforeSpin() override;
  TweenSequence RenderBeforeResult() override;

 private:
  void ResetHint();

  Ref<legacy::ReplaceHintController> _hint;
  Ref<Object> _hintPlace;  // where it goes, to leave the reels and the title in sight

  BOOST_DESCRIBE_CLASS(RaduZuzurSlots, (legacy::Slots), (), (), (_hint, _hintPlace))
};

}  // namespace tidewheel::bamboo_post
