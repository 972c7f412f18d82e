/*
 * Plays numbered sound groups, several of which may share a name, and keeps their voices at the
 * right volume. A call by name becomes a SoundAction for Do: a play goes to the newest group of
 * that name, the other kinds to all of them. Files may come after the play: a loop then waits in
 * its group until AddSound brings the first. Fades, mutes, the master volume and the stored
 * switches meet in VolumeOf, and ApplyVolume sends the result to the voices.
 */
#include "engine/platform/audio_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

constexpr std::string_view mixerKey = "audio_mixer_muted", musicKey = "audio_music_muted";
constexpr float removalSeconds = 0.8f;

}  // namespace

AudioManager::AudioManager(ISpeaker& speaker, Preferences& preferences)
    : _speaker(speaker),
      _preferences(preferences),
      _step(Loop::Get().Add(Phase::Update, [this] { MoveFades(); })) {}

AudioManager::~AudioManager() {
  for (auto& [number, group] : _groups) Stop(group, 0);
}

int AudioManager::AddGroup(SoundGroup added) {
  // Groups and events draw on one counter, so a number names just one of them and Remove can try
  // both maps. It only grows, so map order is the order of adding.
  int number = ++_lastNumber;
  _groups[number] = {
      .name = std::move(added.name), .volume = added.volume, .loops = added.loops, .isMusic = added.isMusic};
  for (auto& file : added.files) AddSound(number, std::move(file));
  return number;
}

int AudioManager::AddEvent(std::string name, std::vector<SoundAction> actions) {
  _events[++_lastNumber] = {std::move(name), std::move(actions)};
  return _lastNumber;
}

void AudioManager::Remove(int number) {
  _events.erase(number);
  auto place = _groups.find(number);
  if (place == _groups.end()) return;
  // The group itself goes at once; the speaker alone carries out the fade, by the seconds given to
  // it.
  Stop(place->second, removalSeconds);
  _groups.erase(place);
}

void AudioManager::AddSound(int number, std::string file) {
  auto place = _groups.find(number);
  if (place == _groups.end()) return;
  Group& group = place->second;
  group.sounds.push_back(_speaker.Take(group.name, std::move(file)));
  // The sound has to be in the list by now, or PlayNext would only wait again. The wish is cleared
  // as it is taken, so later files don't play it again.
  if (auto volume = std::exchange(group.awaited, {})) PlayNext(group, *volume);
}

void AudioManager::PlaySound(std::string_view group, float volume) {
  if (!group.empty()) Do({SoundAction::Kind::Play, std::string(group), volume});
}

void AudioManager::StopPlay(std::string_view group) {
  if (!group.empty()) Do({SoundAction::Kind::Stop, std::string(group)});
}

void AudioManager::Fade(std::string_view group, float volume, float seconds) {
  if (!group.empty()) Do({SoundAction::Kind::Fade, std::string(group), volume, seconds});
}

void AudioManager::FireCustomEvent(std::string_view name) {
  // From the back, where the highest number and so the newest event is.
  auto last =
      std::find_if(_events.rbegin(), _events.rend(), [&](auto& each) { return each.second.name == name; });
  if (last == _events.rend()) return PlaySound(name);
  for (const SoundAction& action : last->second.actions) Do(action);
}

std::vector<AudioManager::Group*> AudioManager::Find(const std::string& name) {
  std::vector<Group*> found;
  for (auto& [number, group] : _groups) {
    if (name.empty() ? group.isMusic : group.name == name) found.push_back(&group);
  }
  return found;
}

void AudioManager::Do(const SoundAction& action) {
  std::vector<Group*> groups = Find(action.group);
  // What has gone with its scene or window needn't be stopped, or heard again.
  bool tidiesUp = action.kind == SoundAction::Kind::Stop || action.kind == SoundAction::Kind::Unmute;
  // An unknown event ends up here too, since FireCustomEvent hands its name on as a sound.
  bool isMissed = groups.empty() && !action.group.empty() && !tidiesUp;
  if (isMissed && _missing.insert(action.group).second) {
    LogWarning("AudioManager", "there is no sound {}", action.group);
  }
  for (Group* group : groups) {
    switch (action.kind) {
      case SoundAction::Kind::Play:
        // Find goes by rising number, so the last is the newest.
        if (group == groups.back()) PlayNext(*group, action.volume);
        break;
      case SoundAction::Kind::Stop:
        Stop(*group, action.seconds);
        break;
      case SoundAction::Kind::Fade:
        group->fadeEnd = action.volume;
        group->fadeSpeed = std::abs(action.volume - group->level) / std::max(action.seconds, 1e-3f);
        break;
      case SoundAction::Kind::Mute:
      case SoundAction::Kind::Unmute:
        group->isMuted = action.kind == SoundAction::Kind::Mute;
        ApplyVolume(*group);
        break;
    }
  }
}

void AudioManager::PlayNext(Group& group, float volume) {
  // Only the switch skips a sound; one muted by its group or by MuteEverything still starts, at
  // volume 0.
  if (!group.loops && IsSwitchedOff(group)) return;
  if (group.sounds.empty()) {
    // Another play before the first file replaces the volume; what doesn't loop is dropped.
    if (group.loops) group.awaited = volume;
    return;
  }
  std::erase_if(group.voices, [this](Voice& voice) { return !_speaker.IsPlaying(voice.number); });
  // Ended voices are gone by now, so one that is left is still playing: it takes the new volume,
  // and no second copy starts over it.
  if (group.loops && !group.voices.empty()) {
    group.voices.front().volume = volume;
    return ApplyVolume(group);
  }
  auto& sound = group.sounds[group.next++ % group.sounds.size()];
  group.voices.push_back({_speaker.Play(sound, volume * VolumeOf(group), group.loops), volume});
}

void AudioManager::Stop(Group& group, float seconds) {
  for (Voice& voice : group.voices) _speaker.Stop(voice.number, seconds);
  group.voices.clear();
  // Otherwise a loop stopped before its first file came would begin when it does.
  group.awaited = {};
}

void AudioManager::MoveFades() {
  for (auto& [number, group] : _groups) {
    if (group.fadeSpeed == 0) continue;
    float step = group.fadeSpeed * static_cast<float>(Time::RealDelta());
    // Never steps past the end: at level 0.2 with a step of 0.3 the range is -0.1 to 0.5, so an
    // end of 0 is met exactly and the fade stops.
    group.level = std::clamp(group.fadeEnd, group.level - step, group.level + step);
    if (group.level == group.fadeEnd) group.fadeSpeed = 0;
    ApplyVolume(group);
  }
}

void AudioManager::MuteGroup(std::string_view group) {
  if (!group.empty()) Do({SoundAction::Kind::Mute, std::string(group)});
}

void AudioManager::UnmuteGroup(std::string_view group) {
  if (!group.empty()) Do({SoundAction::Kind::Unmute, std::string(group)});
}

void AudioManager::MuteEverything() {
  _isMuted = true;
  ApplyVolumes();
}

void AudioManager::UnmuteEverything() {
  _isMuted = false;
  for (auto& [number, group] : _groups) group.isMuted = false;
  ApplyVolumes();
}

void AudioManager::SetIsEnabled(bool enabled) {
  if (enabled) UnmuteEverything();
  SetIsMixerMuted(!enabled);
  SetIsMusicMuted(!enabled);
}

bool AudioManager::IsMixerMuted() const { return _preferences.GetInteger(mixerKey) != 0; }
bool AudioManager::IsMusicMuted() const { return _preferences.GetInteger(musicKey) != 0; }

void AudioManager::SetIsMixerMuted(bool muted) {
  _preferences.SetInteger(mixerKey, muted);
  ApplyVolumes();
}

void AudioManager::SetIsMusicMuted(bool muted) {
  _preferences.SetInteger(musicKey, muted);
  ApplyVolumes();
}

bool AudioManager::IsSwitchedOff(const Group& group) const {
  return IsMixerMuted() || (group.isMusic && IsMusicMuted());
}

void AudioManager::SetMasterVolume(float volume) {
  _masterVolume = volume;
  ApplyVolumes();
}

float AudioManager::VolumeOf(const Group& group) const {
  bool muted = _isMuted || group.isMuted || IsSwitchedOff(group);
  // With group volume 0.5, level 0.5 and master 0.8 this is 0.2, which ApplyVolume multiplies by
  // each voice's own volume.
  return muted ? 0 : group.volume * group.level * _masterVolume;
}

void AudioManager::ApplyVolume(const Group& group) {
  for (const Voice& voice : group.voices) _speaker.SetVolume(voice.number, voice.volume * VolumeOf(group));
}

void AudioManager::ApplyVolumes() {
  for (auto& [number, group] : _groups) ApplyVolume(group);
}

}  // namespace tidewheel
