#pragma once

#include <string_view>

#include "core/sound/audio_manager.h"
#include "core/utils.h"

// For sounds that scenes name, or leave out: an empty name is nothing.
namespace tidewheel::legacy {

inline void FireAudioEventSafely(std::string_view name) {
  if (!name.empty()) core::Utils::AudioManager().FireCustomEvent(name);
}
inline void StopAudioEventSafely(std::string_view name) {
  if (!name.empty()) core::Utils::AudioManager().StopPlay(name);
}

}  // namespace tidewheel::legacy
