#pragma once

#include <string_view>

#include "core/utils.h"
#include "engine/platform/audio_manager.h"

// For sounds that scenes name, or leave out: an empty name is nothing.
namespace tidewheel::legacy {

inline void FireAudioEventSafely(std::string_view name) {
  if (!name.empty()) core::Utils::AudioManager().FireCustomEvent(name);
}
inline void StopAudioEventSafely(std::string_view name) {
  if (!name.empty()) core::Utils::AudioManager().StopPlay(name);
}

}  // namespace tidewheel::legacy
