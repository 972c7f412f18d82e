#pragma once

#include <map>

#include "engine/platform/speaker.h"
#include "engine/task/workers.h"

namespace tidewheel {

// The speakers of this machine; without any, all runs as if there were. Sounds are decoded in the background,
// and one that is asked for before it is ready starts then.
class SdlSpeaker : public ISpeaker, public Scoped {
 public:
  SdlSpeaker();
  ~SdlSpeaker() override;

  std::shared_ptr<SpeakerSound> Take(std::string name, std::string bytes) override;
  int Play(const std::shared_ptr<SpeakerSound>& sound, float volume, bool loops) override;
  bool IsPlaying(int voice) const override;
  void SetVolume(int voice, float volume) override;
  void Stop(int voice, float seconds = 0) override;
  std::unique_ptr<SpeakerStream> OpenStream() override;

 private:
  struct Sound;
  struct Voice {
    std::shared_ptr<Sound> sound;
    float volume;
    bool loops;
    int channel = -1;  // none while it waits for the sound
  };

  void Start(int voice);
  void StartWaiting(const Sound& sound);

  std::map<int, Voice> _voices;
  std::vector<Voice> _ending;  // those that die away still need their sounds
  int _lastVoice = 0;
  Workers _decoder{"SdlSpeaker"};
};

}  // namespace tidewheel
