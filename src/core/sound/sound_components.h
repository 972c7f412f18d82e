#pragma once

#include "engine/object/object.h"

// Sounds that scenes play by themselves.
namespace tidewheel::core {

// Fires one event when it starts, and another one when it goes: unless the scene says otherwise, the
// background music is faded out meanwhile.
class AudioEventTrigger : public Component {
 private:
  void Started() override;
  void Destroyed() override;

  std::string eventStart = "bgm_fade_out", eventOnDestroy = "bgm_fade_in";

  BOOST_DESCRIBE_CLASS(AudioEventTrigger, (Component), (), (), (eventStart, eventOnDestroy))
};

// Fires an event again and again, each time after so many seconds.
class RandomAudioEventTrigger : public Component {
 private:
  void Started() override { FireAsync().Forget(); }
  Task<> FireAsync();

  float min = 20, max = 40;
  std::string eventName;

  BOOST_DESCRIBE_CLASS(RandomAudioEventTrigger, (Component), (), (), (min, max, eventName))
};

// What animation clips call.
class PlayAudioBindingToAnimationClip : public Component {
 public:
  void FireEvent(const std::string& name);
  void PlaySound(const std::string& group);
  void StopSound(const std::string& group);
  void MuteGroup(const std::string& group);
  void MuteEverthing();
  void UnmuteEverthing();

  BOOST_DESCRIBE_CLASS(PlayAudioBindingToAnimationClip, (Component),
                       (FireEvent, PlaySound, StopSound, MuteGroup, MuteEverthing, UnmuteEverthing), (), ())
};

// Lets the button beside it be heard.
class TapWithSound : public Component {
 public:
  static constexpr const char* standardSound = "button_clicked";
  // The standard sound, for taps on what is no such button.
  static void Execute();

  void Play();
  bool status = true;  // whether it sounds

 private:
  void Started() override;

  std::string sound = standardSound;

  BOOST_DESCRIBE_CLASS(TapWithSound, (Component), (Play, status), (), (sound))
};

}  // namespace tidewheel::core
