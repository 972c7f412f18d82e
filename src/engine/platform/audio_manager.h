#pragma once

#include <map>
#include <memory>
#include <optional>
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
  std::vector<std::string> files;  // bytes of WAV or OGG; played in turn. More can follow: see AddSound
  float volume = 1;
  bool loops = false;
  bool isMusic = false;
};

// One thing that a custom event does.
struct SoundAction {
  enum class Kind { Play, Stop, Fade, Mute, Unmute };
  Kind kind = Kind::Play;
  std::string group;  // empty: each that is music; a play needs one
  float volume = 1;   // of a play; where a fade ends
  float seconds = 0;  // of a fade; in which what is stopped dies away
};

// The sounds of the game, by the names of their groups, under the player's switch. A group or event that
// nobody added is logged once.
//
// Music, and all else that loops, goes on unheard while the switch is off: so it is right when it is switched
// on again. What is played only once is skipped.
class AudioManager : public Scoped {
 public:
  AudioManager(ISpeaker& speaker, Preferences& preferences);
  ~AudioManager() override;

  // Of several groups or events with one name, the one that was added last is played or fired. So a game can
  // have its own in place of those that are there for all. These give a number, to remove it by; what a
  // group plays then dies away.
  int AddGroup(SoundGroup group);
  int AddEvent(std::string name, std::vector<SoundAction> actions);
  void Remove(int number);
  // One more file for a group. What loops, and was played while there was none, begins with the first.
  void AddSound(int group, std::string file);

  // An empty name is none, and no fault: many scenes leave theirs empty. What loops is played once: to play
  // it again only sets its volume.
  void PlaySound(std::string_view group, float volume = 1);
  void StopPlay(std::string_view group);
  // To this part of the group's volume, also for what it plays later.
  void Fade(std::string_view group, float volume, float seconds);
  // Such as "bgm_fade_out" and "bgm_fade_in". An event that has no actions plays the group of its name.
  void FireCustomEvent(std::string_view name);

  // Besides the player's switch, which none of these touches. What is muted goes on unheard. Unmuting
  // everything unmutes each group too.
  void MuteGroup(std::string_view group);
  void UnmuteGroup(std::string_view group);
  void MuteEverything();
  void UnmuteEverything();

  // Of all groups together.
  float MasterVolume() const { return _masterVolume; }
  void SetMasterVolume(float volume);
  // For the sound of a film, which is in no group.
  std::unique_ptr<SpeakerStream> OpenStream() { return _speaker.OpenStream(); }

  // The player's switch, kept from run to run. Switching on, also what is on already, unmutes everything.
  bool IsEnabled() const { return !IsMusicMuted(); }
  void SetIsEnabled(bool enabled);
  // Its two halves: for all sounds, and for music.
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
    std::string name;
    std::vector<std::shared_ptr<SpeakerSound>> sounds;
    float volume;
    bool loops, isMusic;
    bool isMuted = false;
    float level = 1, fadeEnd = 1, fadeSpeed = 0;  // a second
    size_t next = 0;
    std::vector<Voice> voices;
    std::optional<float> awaited = {};  // the volume to begin with when the first sound comes
  };
  struct Event {
    std::string name;
    std::vector<SoundAction> actions;
  };

  // Those that an action is for.
  std::vector<Group*> Find(const std::string& name);
  void Do(const SoundAction& action);
  void PlayNext(Group& group, float volume);
  void Stop(Group& group, float seconds);
  void MoveFades();

  bool IsSwitchedOff(const Group& group) const;
  float VolumeOf(const Group& group) const;
  void ApplyVolume(const Group& group);
  void ApplyVolumes();

  ISpeaker& _speaker;
  Preferences& _preferences;
  std::map<int, Group> _groups;
  std::map<int, Event> _events;
  int _lastNumber = 0;
  std::set<std::string> _missing;  // the names that were logged
  bool _isMuted = false;
  float _masterVolume = 1;
  std::unique_ptr<Loop::Step> _step;
};

}  // namespace tidewheel
