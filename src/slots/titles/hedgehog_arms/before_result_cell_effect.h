/*
 * Raises an event and fires a sound when the component is enabled, and another pair when Stop is
 * called. Stop doesn't disable the component, so the start pair comes again only after it has been
 * disabled and enabled once more.
 */
#pragma once

#include "engine/object/scene_event.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::hedgehog_arms {

// On a symbol: something that goes on while its reel turns.
class BeforeResultCellEffect : public Component {
 public:
  void Stop() {
    _effectStopEvent.Raise();
    legacy::FireAudioEventSafely(_stopAudioEventName);
  }

 private:
  void Enabled() override {
    _effectStartEvent.Raise();
    legacy::FireAudioEventSafely(_startAudioEventName);
  }

  SceneEvent<> _effectStartEvent, _effectStopEvent;
  std::string _startAudioEventName, _stopAudioEventName;

  BOOST_DESCRIBE_CLASS(BeforeResultCellEffect, (Component), (), (),
                       (_effectStartEvent, _effectStopEvent, _startAudioEventName, _stopAudioEventName))
};

}  // namespace tidewheel::hedgehog_arms
