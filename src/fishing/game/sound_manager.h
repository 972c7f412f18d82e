#pragma once

#include "engine/content/sound_key.h"
#include "engine/object/object.h"
#include "fishing/base/defines.h"

namespace tidewheel::fishing {

// The game's music and effects, at the volumes that the machine keeps, and under the app's sound switch.
// Effects are the names of groups in a core.SoundBank; an empty one is silent.
class SoundManager : public Component {
 public:
  void PlayOneShot(const std::string& sound) const;

  // Begins with another track, and goes on through all of them in random order.
  void PlayNewBgm();
  void StopBgm();

  // From 0 to 1: both volumes; or that of the music (true) or of the effects.
  void SetVol(float percent);
  void SetVol(bool bgmOrEffect, float percent);
  // Both, by so many steps from that of the effects.
  void ChangeVol(int steps);

  std::string snd_AddScore, snd_exchangeGun_1, snd_Coin, snd_Gold, snd_bkBtn, snd_Spindrift, snd_GetLiziCard;
  std::string snd_Open, snd_Open_Lizi;  // a net opens
  std::vector<std::string> snd_Score;   // for small, middling and large catches

 private:
  struct Track {
    std::string group;
    int number;  // of the group
    double seconds;
  };

  void Created() override;
  void Destroyed() override;
  Task<> PlaylistAsync();
  void VolumeChanged(float percent);
  void Handle_InputKey(YorInputKey key, bool isDown);
  Task<> KeepChangingVolAsync(int steps);

  std::vector<SoundKey> bgms;
  float bgmLevel = 0.35f;  // beside the effects
  std::vector<Track> _tracks, _unplayed;
  std::string _playing;
  Task<> _playlist;

  BOOST_DESCRIBE_CLASS(SoundManager, (Component),
                       (snd_AddScore, snd_exchangeGun_1, snd_Coin, snd_Gold, snd_bkBtn, snd_Spindrift,
                        snd_GetLiziCard, snd_Open, snd_Open_Lizi, snd_Score),
                       (), (bgms, bgmLevel))
};

}  // namespace tidewheel::fishing
