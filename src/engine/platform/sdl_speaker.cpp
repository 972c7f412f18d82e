/*
 * Plays sounds through SDL_mixer and streams through devices of their own. Take decodes on the
 * _decoder thread and posts the result to the loop, where it is stored and the voices that wait
 * for it start. Play hands out a number at once, whether the sound is ready or not. A voice lies
 * in _voices, with a negative channel while it waits, and moves to _ending while it fades out.
 */
#include "engine/platform/sdl_speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/task/loop.h"

namespace tidewheel {
namespace {

constexpr int channelCount = 64;
constexpr int shortestEnd = 60;  // milliseconds: cut off at once, a sound clicks

bool Open() {
  return Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) == 0;
}

int Loudness(float volume) {
  // Half the volume gives 64 of 128, and 1.7 counts as 1.
  return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// Beside the mixer, on a device of its own. SDL does nothing with one that didn't open.
class QueuedStream : public SpeakerStream {
 public:
  QueuedStream() {
    const SDL_AudioSpec form{.freq = rate, .format = AUDIO_S16SYS, .channels = 2, .samples = 1024};
    _device = SDL_OpenAudioDevice(nullptr, 0, &form, nullptr, 0);
  }
  ~QueuedStream() override { SDL_CloseAudioDevice(_device); }

  void Add(std::span<const int16_t> samples) override {
    SDL_QueueAudio(_device, samples.data(), static_cast<Uint32>(samples.size_bytes()));
  }
  void Clear() override { SDL_ClearQueuedAudio(_device); }
  // SDL opens a device paused, so nothing is heard before the first call with true.
  void SetRunning(bool runs) override { SDL_PauseAudioDevice(_device, !runs); }

 private:
  SDL_AudioDeviceID _device;
};

}  // namespace

// Ready without a chunk means damaged, not ready means still being decoded.
struct SdlSpeaker::Sound : SpeakerSound {
  bool isReady = false;
  std::shared_ptr<Mix_Chunk> chunk;  // none when it is damaged
};

SdlSpeaker::SdlSpeaker() {
  if (!Open()) {
    LogWarning("SdlSpeaker", "nothing will be heard: {}", Mix_GetError());
    // The audio system has to be shut down for the hint to count when it is opened again. The
    // dummy driver lets the mixer work on without a sound.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    if (!Open()) throw std::runtime_error(std::string("sound can't be set up: ") + Mix_GetError());
  }
  Mix_AllocateChannels(channelCount);
}

SdlSpeaker::~SdlSpeaker() {
  _decoder.Run(SDL_TLSCleanup);  // SDL knows nothing of this thread's end
  // The jobs load through the mixer, so they must end before it closes.
  _decoder.Finish();
  Mix_CloseAudio();
}

std::shared_ptr<SpeakerSound> SdlSpeaker::Take(std::string name, std::string bytes) {
  auto sound = std::make_shared<Sound>();
  // The weak pointer lets a sound go that nobody wants any more. The loop is looked up here, on
  // the caller's thread, and not on the decoder's.
  _decoder.Run([&loop = Loop::Get(), speaker = Ref(this), taken = std::weak_ptr(sound),
                name = std::move(name), bytes = std::move(bytes)] {
    // SDL reads from these bytes without a copy, so the job owns them until the chunk is loaded.
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    std::shared_ptr<Mix_Chunk> chunk(file ? Mix_LoadWAV_RW(file, 0) : nullptr, Mix_FreeChunk);
    if (!chunk) LogWarning("SdlSpeaker", "the sound {} is damaged: {}", name, Mix_GetError());
    if (file) SDL_RWclose(file);  // Mix_LoadWAV_RW would not always do it
    loop.Post([speaker, taken, chunk] {
      auto sound = taken.lock();
      if (!speaker || !sound) return;
      sound->isReady = true;
      sound->chunk = chunk;
      speaker->StartWaiting(*sound);
    });
  });
  return sound;
}

int SdlSpeaker::Play(const std::shared_ptr<SpeakerSound>& sound, float volume, bool loops) {
  int number = ++_lastVoice;
  _voices[number] = {std::static_pointer_cast<Sound>(sound), volume, loops};
  if (_voices[number].sound->isReady) Start(number);
  return number;
}

void SdlSpeaker::StartWaiting(const Sound& sound) {
  // Start takes voices out of the map and puts them back, which a loop over the map wouldn't
  // survive.
  std::vector<int> waiting;
  for (auto& [number, voice] : _voices) {
    if (voice.sound.get() == &sound) waiting.push_back(number);
  }
  for (int number : waiting) Start(number);
}

void SdlSpeaker::Start(int number) {
  std::erase_if(_ending, [](const Voice& old) { return !Mix_Playing(old.channel); });
  // Taken out first and put back only when it plays. With a damaged sound or no free channel the
  // number is forgotten, and IsPlaying says false.
  Voice voice = _voices.extract(number).mapped();
  voice.channel = Mix_GroupAvailable(-1);
  if (!voice.sound->chunk || voice.channel < 0) return;
  // A voice that has played to its end still lies here with its channel. Left in, its old number
  // would stop or change the new sound.
  std::erase_if(_voices, [&](auto& old) { return old.second.channel == voice.channel; });
  // A channel keeps its volume from sound to sound, so it is set before this one starts.
  Mix_Volume(voice.channel, Loudness(voice.volume));
  if (Mix_PlayChannel(voice.channel, voice.sound->chunk.get(), voice.loops ? -1 : 0) >= 0) {
    _voices[number] = std::move(voice);
  }
}

bool SdlSpeaker::IsPlaying(int number) const {
  auto place = _voices.find(number);
  // A waiting voice counts as playing, or callers would take it for ended before it began.
  return place != _voices.end() && (place->second.channel < 0 || Mix_Playing(place->second.channel));
}

void SdlSpeaker::SetVolume(int number, float volume) {
  auto place = _voices.find(number);
  if (place == _voices.end()) return;
  place->second.volume = volume;
  // For a waiting voice the stored value is enough, as Start applies it.
  if (place->second.channel >= 0) Mix_Volume(place->second.channel, Loudness(volume));
}

void SdlSpeaker::Stop(int number, float seconds) {
  if (!_voices.contains(number)) return;
  Voice voice = std::move(_voices.extract(number).mapped());
  // A waiting voice is simply dropped, and StartWaiting won't find it.
  if (voice.channel < 0) return;
  // 0 seconds become 60 milliseconds, and 0.5 become 500.
  int milliseconds = std::max(shortestEnd, static_cast<int>(seconds * 1000));
  // Kept in _ending, the voice holds on to its chunk: freeing that would cut the fade short.
  if (Mix_FadeOutChannel(voice.channel, milliseconds))
    _ending.push_back(std::move(voice));
  else
    Mix_HaltChannel(voice.channel);  // it was unheard
}

std::unique_ptr<SpeakerStream> SdlSpeaker::OpenStream() { return std::make_unique<QueuedStream>(); }

}  // namespace tidewheel
