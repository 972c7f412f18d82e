/*
 * Hands a scene's sound groups and events to the audio service, and removes them by name when the
 * component goes. Events are there at once, but a group is added only after the download of its
 * last file has ended.
 */
#include "core/sound_bank.h"

#include "core/utils.h"
#include "engine/content/catalog.h"

namespace tidewheel::core {

void SoundBank::Created() {
  for (auto& [name, keys] : groups) AddAsync(name, keys).Forget();
  for (auto& [name, actions] : events) Utils::Services().Get<Audio>().AddEvent(name, actions);
}

void SoundBank::Destroyed() {
  for (auto& [name, keys] : groups) Utils::Services().Get<Audio>().RemoveGroup(name);
  for (auto& [name, actions] : events) Utils::Services().Get<Audio>().RemoveEvent(name);
}

// Name and keys are copied, because the coroutine goes on after the call that started it has
// returned.
Task<> SoundBank::AddAsync(std::string name, SoundKeys keys) {
  Catalog& catalog = Utils::Services().Get<Catalog>();
  SoundGroup group{.name = name, .volume = keys.volume, .loops = keys.loops, .isMusic = keys.isMusic};
  for (const std::string& key : keys.files) {
    // One file is awaited after the other, so the group keeps them in the order of the list.
    co_await catalog.Download(key).End();  // at once when it is here
    group.files.push_back(catalog.GetSound(key));
  }
  Utils::Services().Get<Audio>().AddGroup(std::move(group));
}

}  // namespace tidewheel::core
