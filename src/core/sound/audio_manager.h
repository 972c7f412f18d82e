#pragma once

#include <string_view>

#include "engine/platform/audio.h"

namespace tidewheel::core {

// The sounds of the game, under the player's switch. Whatever sounds goes through here.
//
// Music, and all else that loops, goes on unheard while the switch is off: so it is right when it is switched
// on again. What is played only once is skipped.
class AudioManager : public Scoped {
 public:
  explicit AudioManager(Audio& audio) : _audio(audio) {}

  // Kept from run to run. Switching on, also what is on already, unmutes every group.
  bool IsEnabled() const { return !_audio.IsMusicMuted(); }
  void SetIsEnabled(bool enabled);

  void PlaySound(std::string_view group, float volume = 1) { _audio.Play(group, volume); }
  void StopPlay(std::string_view group) { _audio.Stop(group); }
  // Such as "bgm_fade_out" and "bgm_fade_in".
  void FireCustomEvent(std::string_view name) { _audio.FireEvent(name); }

  void MuteGroup(std::string_view group) { _audio.MuteGroup(group); }
  void UnmuteGroup(std::string_view group) { _audio.UnmuteGroup(group); }
  // Besides the player's switch, which neither of them touches.
  void MuteEverything() { _audio.MuteEverything(); }
  void UnmuteEverything() { _audio.UnmuteEverything(); }

 private:
  Audio& _audio;
};

}  // namespace tidewheel::core
