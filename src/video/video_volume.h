#pragma once

#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/stream/subject.h"

namespace tidewheel::video {

// Keeps the game's own sounds low while any film shows, and has one film sound at a time.
class VideoVolume : public Scoped {
 public:
  ~VideoVolume() override {
    if (_films > 0) core::Utils::AudioManager().SetMasterVolume(_volumeRecord);
  }

  // Until the last of these handles has gone.
  Subscription Lower() {
    _lowered.Send();
    if (_films++ == 0) {
      _volumeRecord = core::Utils::AudioManager().MasterVolume();
      core::Utils::AudioManager().SetMasterVolume(0.1f);
    }
    return Subscription::AtEnd([self = Ref(this)] {
      if (self && --self->_films == 0) core::Utils::AudioManager().SetMasterVolume(self->_volumeRecord);
    });
  }

  // Another film begins to show.
  const Stream<Nothing>& Lowered() const { return _lowered; }

 private:
  Signal _lowered;
  int _films = 0;
  float _volumeRecord = 1;
};

}  // namespace tidewheel::video
