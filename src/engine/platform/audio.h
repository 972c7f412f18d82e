#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/preferences.h"
#include "engine/platform/speaker.h"
#include "engine/task/loop.h"

namespace tidewheel {

// Sounds that are called, mixed and muted by one name.
struct SoundGroup {
  std::string name;
  std::vector<std::string> files;  // bytes of WAV or OGG; played in turn
  float volume = 1;
  bool loops = false;
  bool isMusic = false;
};

// One thing that a custom event does.
struct SoundAction {
  enum class Kind { Play, Stop, Fade, Mute, Unmute };
  Kind kind = Kind::Play;
  std::string group;  // empty: each that is music
  float volume = 1;   // of a play; where a fade ends
  float seconds = 0;  // of a fade
};

// The sounds of the game, by the names of their groups. A group or event that nobody added is logged once.
class Audio : public Scoped {
 public:
  Audio(ISpeaker& speaker, Preferences& preferences);
  ~Audio() override;

  // In place of what had the name before.
  void AddGroup(SoundGroup group);
  void RemoveGroup(std::string_view name);
  bool HasGroup(std::string_view name) const { return _groups.contains(name); }
  void AddEvent(std::string name, std::vector<SoundAction> actions);
  void RemoveEvent(std::string_view name);

  // An empty name is none, and no fault: many scenes leave theirs empty.
  void Play(std::string_view group, float volume = 1);
  void Stop(std::string_view group);
  // To this part of the group's volume, also for what it plays later.
  void Fade(std::string_view group, float volume, float seconds);
  // An event that has no actions plays the group of its name.
  void FireEvent(std::string_view name);

  // What is muted goes on unheard. Unmuting everything unmutes each group too.
  void MuteGroup(std::string_view group);
  void UnmuteGroup(std::string_view group);
  void MuteEverything();
  void UnmuteEverything();

  // The player's switches, kept from run to run: for all sounds, and for music.
  bool IsMixerMuted() const;
  void SetIsMixerMuted(bool muted);
  bool IsMusicMuted() const;
  void SetIsMusicMuted(bool muted);

 private:
  struct Voice {
    int number;
    float volume;
  };
  struct Group {
    std::vector<std::shared_ptr<SpeakerSound>> sounds;
    float volume;
    bool loops, isMusic;
    bool isMuted = false;
    float level = 1, fadeEnd = 1, fadeSpeed = 0;  // a second
    size_t next = 0;
    std::vector<Voice> voices;
  };

  // Those that an action is for.
  std::vector<Group*> Find(const std::string& name);
  void Do(const SoundAction& action);
  void PlayNext(Group& group, float volume);
  void MoveFades();

  float VolumeOf(const Group& group) const;
  void ApplyVolume(const Group& group);
  void ApplyVolumes();

  ISpeaker& _speaker;
  Preferences& _preferences;
  std::map<std::string, Group, std::less<>> _groups;
  std::map<std::string, std::vector<SoundAction>, std::less<>> _events;
  std::set<std::string> _missing;  // the names that were logged
  bool _isMuted = false;
  std::unique_ptr<Loop::Step> _step;
};

}  // namespace tidewheel
