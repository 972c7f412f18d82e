/*
 * Plays named groups of sounds through a speaker and keeps their volumes in step with fades, mutes
 * and the stored switches. Calls by name become a SoundAction, which Do applies to the groups that
 * Find returns; a fired event runs its list of actions the same way. A voice keeps the volume it
 * was asked for and VolumeOf supplies the group's share, so after a change the product is just
 * sent again. Fades move in a step of the loop.
 */
#include "engine/platform/audio.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

constexpr std::string_view mixerKey = "audio_mixer_muted", musicKey = "audio_music_muted";

}  // namespace

Audio::Audio(ISpeaker& speaker, Preferences& preferences)
    : _speaker(speaker),
      _preferences(preferences),
      _step(Loop::Get().Add(Phase::Update, [this] { MoveFades(); })) {}

Audio::~Audio() {
  while (!_groups.empty()) RemoveGroup(_groups.begin()->first);
}

void Audio::AddGroup(SoundGroup added) {
  // Stops the old voices before their numbers are lost. The new group starts unmuted, at full
  // level and with its first sound.
  RemoveGroup(added.name);
  Group& group = _groups[added.name];
  group.volume = added.volume;
  group.loops = added.loops;
  group.isMusic = added.isMusic;
  for (auto& file : added.files) group.sounds.push_back(_speaker.Take(added.name, std::move(file)));
}

void Audio::RemoveGroup(std::string_view name) {
  auto place = _groups.find(name);
  if (place == _groups.end()) return;
  for (Voice& voice : place->second.voices) _speaker.Stop(voice.number);
  // The name may be a view of this entry's own key, as from the destructor, and mustn't be read
  // after this.
  _groups.erase(place);
}

void Audio::AddEvent(std::string name, std::vector<SoundAction> actions) {
  _events.insert_or_assign(std::move(name), std::move(actions));
}

void Audio::RemoveEvent(std::string_view name) {
  auto place = _events.find(name);
  if (place != _events.end()) _events.erase(place);
}

void Audio::Play(std::string_view group, float volume) {
  // Find takes an empty name for all music, so without this test an empty name would start every
  // music group.
  if (!group.empty()) Do({SoundAction::Kind::Play, std::string(group), volume});
}

void Audio::Stop(std::string_view group) {
  if (!group.empty()) Do({SoundAction::Kind::Stop, std::string(group)});
}

void Audio::Fade(std::string_view group, float volume, float seconds) {
  if (!group.empty()) Do({SoundAction::Kind::Fade, std::string(group), volume, seconds});
}

void Audio::FireEvent(std::string_view name) {
  auto place = _events.find(name);
  if (place == _events.end()) return Play(name);
  for (const SoundAction& action : place->second) Do(action);
}

std::vector<Audio::Group*> Audio::Find(const std::string& name) {
  std::vector<Group*> found;
  if (name.empty()) {
    for (auto& [own, group] : _groups) {
      if (group.isMusic) found.push_back(&group);
    }
  } else if (auto place = _groups.find(name); place != _groups.end()) {
    found.push_back(&place->second);
  } else if (_missing.insert(name).second) {
    LogWarning("Audio", "there is no sound {}", name);
  }
  return found;
}

void Audio::Do(const SoundAction& action) {
  for (Group* group : Find(action.group)) {
    switch (action.kind) {
      case SoundAction::Kind::Play:
        PlayNext(*group, action.volume);
        break;
      case SoundAction::Kind::Stop:
        for (Voice& voice : group->voices) _speaker.Stop(voice.number);
        group->voices.clear();
        break;
      case SoundAction::Kind::Fade:
        group->fadeEnd = action.volume;
        // From the present level, so a new fade takes over from one under way. From 1 to 0.5 in 2
        // seconds gives 0.25 a second; the floor keeps 0 seconds from dividing by zero.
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

void Audio::PlayNext(Group& group, float volume) {
  if (group.sounds.empty()) return;
  // Voices that have ended are dropped here, or the list would grow with each play.
  std::erase_if(group.voices, [this](Voice& voice) { return !_speaker.IsPlaying(voice.number); });
  auto& sound = group.sounds[group.next++ % group.sounds.size()];
  // Starts even when muted, at volume 0, so that unmuting can bring it up midway.
  group.voices.push_back({_speaker.Play(sound, volume * VolumeOf(group), group.loops), volume});
}

void Audio::MoveFades() {
  for (auto& [name, group] : _groups) {
    if (group.fadeSpeed == 0) continue;
    float step = group.fadeSpeed * static_cast<float>(Time::RealDelta());
    // Pulls the end into reach of one step: from 1 towards 0.5 at 0.25 a second, 0.1 seconds give
    // 0.975. The last step yields exactly fadeEnd, so the comparison below holds.
    group.level = std::clamp(group.fadeEnd, group.level - step, group.level + step);
    if (group.level == group.fadeEnd) group.fadeSpeed = 0;
    ApplyVolume(group);
  }
}

void Audio::MuteGroup(std::string_view group) {
  if (!group.empty()) Do({SoundAction::Kind::Mute, std::string(group)});
}

void Audio::UnmuteGroup(std::string_view group) {
  if (!group.empty()) Do({SoundAction::Kind::Unmute, std::string(group)});
}

void Audio::MuteEverything() {
  _isMuted = true;
  ApplyVolumes();
}

void Audio::UnmuteEverything() {
  _isMuted = false;
  for (auto& [name, group] : _groups) group.isMuted = false;
  ApplyVolumes();
}

bool Audio::IsMixerMuted() const { return _preferences.GetInteger(mixerKey) != 0; }
bool Audio::IsMusicMuted() const { return _preferences.GetInteger(musicKey) != 0; }

void Audio::SetIsMixerMuted(bool muted) {
  // Stored first, since VolumeOf reads the switch back from the preferences.
  _preferences.SetInteger(mixerKey, muted);
  ApplyVolumes();
}

void Audio::SetIsMusicMuted(bool muted) {
  _preferences.SetInteger(musicKey, muted);
  ApplyVolumes();
}

float Audio::VolumeOf(const Group& group) const {
  bool muted = _isMuted || group.isMuted || IsMixerMuted() || (group.isMusic && IsMusicMuted());
  return muted ? 0 : group.volume * group.level;
}

void Audio::ApplyVolume(const Group& group) {
  for (const Voice& voice : group.voices) _speaker.SetVolume(voice.number, voice.volume * VolumeOf(group));
}

void Audio::ApplyVolumes() {
  for (auto& [name, group] : _groups) ApplyVolume(group);
}

}  // namespace tidewheel
