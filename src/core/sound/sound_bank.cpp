/*
 * Registers a scene's sound groups and events with the audio manager and removes them when the
 * component goes. Groups are there at once, still empty, and fill up as their files arrive.
 */
#include "core/sound/sound_bank.h"

#include "core/utils.h"
#include "engine/content/catalog.h"

namespace tidewheel::core {

void SoundBank::Created() {
  AudioManager& audio = Utils::AudioManager();
  for (auto& [name, keys] : groups) {
    _added.push_back(
        audio.AddGroup({.name = name, .volume = keys.volume, .loops = keys.loops, .isMusic = keys.isMusic}));
    BringAsync(_added.back(), keys.files).Forget();
  }
  for (auto& [name, actions] : events) _added.push_back(audio.AddEvent(name, actions));
}

void SoundBank::Destroyed() {
  // By number and not by name, since another bank may have brought the same names.
  for (int number : _added) Utils::AudioManager().Remove(number);
}

// The list is taken by value, because a download can outlast the call that started it.
Task<> SoundBank::BringAsync(int group, std::vector<SoundKey> files) {
  Catalog& catalog = Utils::Services().Get<Catalog>();
  for (const SoundKey& file : files) {
    co_await catalog.Download(file.key).End();  // at once when it is here
    std::string bytes = catalog.GetSound(file.key);
    // A file that yields no bytes is passed over, and those after it are still brought.
    if (!bytes.empty()) Utils::AudioManager().AddSound(group, std::move(bytes));
  }
}

}  // namespace tidewheel::core
