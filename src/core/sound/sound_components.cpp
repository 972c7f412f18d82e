/*
 * Turns what happens in a scene into calls to the audio manager: a component's start and end,
 * random waits, animation clips, and clicks on a button. Nothing here asks for the player's
 * switch.
 */
#include "core/sound/sound_components.h"

#include "core/utils.h"
#include "engine/base/random.h"
#include "engine/controls/button.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"

namespace tidewheel::core {

void AudioEventTrigger::Started() { Utils::AudioManager().FireCustomEvent(eventStart); }
void AudioEventTrigger::Destroyed() { Utils::AudioManager().FireCustomEvent(eventOnDestroy); }

// Loops without an end of its own. The wait is drawn anew for each event and comes before it, so
// at the default values the first one fires after 20 to 40 seconds, not at the start.
Task<> RandomAudioEventTrigger::FireAsync() {
  for (;;) {
    co_await Seconds(Random::Float(min, max));
    Utils::AudioManager().FireCustomEvent(eventName);
  }
}

void PlayAudioBindingToAnimationClip::FireEvent(const std::string& name) {
  Utils::AudioManager().FireCustomEvent(name);
}
void PlayAudioBindingToAnimationClip::PlaySound(const std::string& group) {
  Utils::AudioManager().PlaySound(group);
}
void PlayAudioBindingToAnimationClip::StopSound(const std::string& group) {
  Utils::AudioManager().StopPlay(group);
}
void PlayAudioBindingToAnimationClip::MuteGroup(const std::string& group) {
  Utils::AudioManager().MuteGroup(group);
}
// The name is also listed in BOOST_DESCRIBE_CLASS, so the spelling has to change in both places or
// in neither.
void PlayAudioBindingToAnimationClip::MuteEverthing() { Utils::AudioManager().MuteEverything(); }
void PlayAudioBindingToAnimationClip::UnmuteEverthing() { Utils::AudioManager().UnmuteEverything(); }

// Static, so it needs no component, and neither status nor the sound set in a scene affects it.
void TapWithSound::Execute() { Utils::AudioManager().PlaySound(standardSound); }

void TapWithSound::Play() {
  // Looked at on each click, so status can change at any time without a new subscription.
  if (status) Utils::AudioManager().PlaySound(sound);
}

void TapWithSound::Started() {
  GetObject().GetNeeded<Button>().Clicked().Subscribe([this] { Play(); }).EndWith(*this);
}

}  // namespace tidewheel::core
