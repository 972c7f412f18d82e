#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/content/sound_key.h"
#include "engine/object/object.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel {

BOOST_DESCRIBE_ENUM(SoundAction::Kind, Play, Stop, Fade, Mute, Unmute)
BOOST_DESCRIBE_STRUCT(SoundAction, (), (kind, group, volume, seconds))

namespace core {

// A group of sounds by their keys in the content.
struct SoundKeys {
  std::vector<SoundKey> files;
  float volume = 1;
  bool loops = false, isMusic = false;
};
BOOST_DESCRIBE_STRUCT(SoundKeys, (), (files, volume, loops, isMusic))

// Brings the sounds and sound events of its scene, and takes them away with it:
//
//   "core.SoundBank": {"groups": {"button_clicked": {"files": ["sounds/click"], "volume": 0.8}},
//                      "events": {"bgm_fade_out": [{"kind": "Fade", "volume": 0.2, "seconds": 0.5}]}}
//
// While it is there, they stand in place of those with the same names that other banks brought before.
class SoundBank : public Component {
 private:
  void Created() override;
  void Destroyed() override;
  Task<> BringAsync(int group, std::vector<SoundKey> files);

  std::vector<std::pair<std::string, SoundKeys>> groups;
  std::vector<std::pair<std::string, std::vector<SoundAction>>> events;

  std::vector<int> _added;  // their numbers

  BOOST_DESCRIBE_CLASS(SoundBank, (Component), (), (), (groups, events))
};

}  // namespace core
}  // namespace tidewheel
