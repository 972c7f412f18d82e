#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/task/scope.h"

namespace tidewheel {

// A sound that a speaker has taken.
class SpeakerSound {
 public:
  virtual ~SpeakerSound() = default;
};

// Sound that is handed over while it plays: pairs of samples, left and right. It begins halted.
class SpeakerStream {
 public:
  static constexpr int rate = 44100;  // pairs a second

  virtual ~SpeakerStream() = default;
  virtual void Add(std::span<const int16_t> samples) {}
  // Drops what wasn't heard yet.
  virtual void Clear() {}
  virtual void SetRunning(bool runs) {}
};

// Where sounds come out. Each one that is played has a number, its voice; one that has ended takes no more
// orders.
class ISpeaker {
 public:
  virtual ~ISpeaker() = default;

  // Takes a WAV or OGG file. A damaged one is logged once, and silent.
  virtual std::shared_ptr<SpeakerSound> Take(std::string name, std::string bytes) = 0;
  virtual int Play(const std::shared_ptr<SpeakerSound>& sound, float volume, bool loops) = 0;
  virtual bool IsPlaying(int voice) const = 0;
  virtual void SetVolume(int voice, float volume) = 0;
  // It takes no more orders, and dies away in so many seconds.
  virtual void Stop(int voice, float seconds = 0) = 0;

  // A silent one, unless the speaker has better.
  virtual std::unique_ptr<SpeakerStream> OpenStream() { return std::make_unique<SpeakerStream>(); }
};

// Makes no sound, but keeps what would have been heard. For tests and the driver. What doesn't loop is over
// after a second.
class SilentSpeaker : public ISpeaker, public Scoped {
 public:
  struct Played {
    std::string sound;
    float volume;  // the latest
    bool loops;
    double begun;
    bool isStopped = false;
    float end = 0;  // how many seconds it then took to die away
  };
  std::vector<Played> played;  // by voice; in a long run, those that have ended are used again

  std::shared_ptr<SpeakerSound> Take(std::string name, std::string bytes) override;
  int Play(const std::shared_ptr<SpeakerSound>& sound, float volume, bool loops) override;
  bool IsPlaying(int voice) const override;
  void SetVolume(int voice, float volume) override;
  void Stop(int voice, float seconds = 0) override;

 private:
  static constexpr size_t mostKept = 10'000;
  size_t _reused = 0;
};

}  // namespace tidewheel
