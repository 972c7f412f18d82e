#pragma once

#include "engine/platform/audio.h"
#include "engine/stream/subscription.h"

namespace tidewheel::video {

// Keeps the game's own sounds low while any film shows.
class VideoVolume : public Scoped {
 public:
  explicit VideoVolume(Audio& audio) : _audio(audio) {}
  ~VideoVolume() override {
    if (_films > 0) _audio.SetMasterVolume(_volumeRecord);
  }

  // Until the last of these handles has gone.
  Subscription Lower() {
    if (_films++ == 0) {
      _volumeRecord = _audio.MasterVolume();
      _audio.SetMasterVolume(0.1f);
    }
    return Subscription::AtEnd([self = Ref(this)] {
      if (self && --self->_films == 0) self->_audio.SetMasterVolume(self->_volumeRecord);
    });
  }

 private:
  Audio& _audio;
  int _films = 0;
  float _volumeRecord = 1;
};

}  // namespace tidewheel::video
