/*
 * Records what is played instead of sounding it; a voice is the index of its entry in `played`.
 * Play adds an entry or, once there are very many, takes over one that has ended. The other
 * methods ask IsPlaying whether an entry still takes orders, and as it goes by the clock, nothing
 * has to be updated when a sound runs out.
 */
#include "engine/platform/speaker.h"

#include "engine/task/loop.h"

namespace tidewheel {
namespace {

struct NamedSound : SpeakerSound {
  explicit NamedSound(std::string name) : name(std::move(name)) {}
  std::string name;
};

}  // namespace

std::shared_ptr<SpeakerSound> SilentSpeaker::Take(std::string name, std::string) {
  return std::make_shared<NamedSound>(std::move(name));
}

int SilentSpeaker::Play(const std::shared_ptr<SpeakerSound>& sound, float volume, bool loops) {
  const Played one{static_cast<NamedSound&>(*sound).name, volume, loops, Time::Real()};
  // Each entry is tried once, going on from where the last search stopped. If all still play, the
  // list grows past mostKept.
  for (size_t tries = played.size() < mostKept ? 0 : played.size(); tries > 0; --tries) {
    const auto voice = static_cast<int>(_reused++ % played.size());
    if (IsPlaying(voice)) continue;
    played[voice] = one;
    return voice;
  }
  played.push_back(one);
  return static_cast<int>(played.size()) - 1;
}

bool SilentSpeaker::IsPlaying(int voice) const {
  const Played& one = played[static_cast<size_t>(voice)];
  return !one.isStopped && (one.loops || Time::Real() - one.begun < 1);
}

void SilentSpeaker::SetVolume(int voice, float volume) {
  if (IsPlaying(voice)) played[static_cast<size_t>(voice)].volume = volume;
}

void SilentSpeaker::Stop(int voice, float seconds) {
  if (!IsPlaying(voice)) return;
  played[static_cast<size_t>(voice)].isStopped = true;
  played[static_cast<size_t>(voice)].end = seconds;
}

}  // namespace tidewheel
