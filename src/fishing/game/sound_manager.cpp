/*
 * Plays the effects and a shuffled run of music, and lets keys change the volume. Created
 * registers each track as a looping group, and the playlist task swaps them by waiting out the
 * length of each. The volumes live in the machine's settings: the setters clamp and store them,
 * then VolumeChanged passes the new one to the track in _playing and tells the listeners.
 */
#include "fishing/game/sound_manager.h"

#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/platform/audio_manager.h"
#include "engine/platform/sound_length.h"
#include "engine/task/routines.h"
#include "engine/task/waits.h"
#include "fishing/base/plane.h"
#include "fishing/game/bullet.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

using core::Utils;

void SoundManager::Created() {
  // As loops, tracks go on unheard while the sound is off, and their volume can be changed while they play.
  for (const SoundKey& bgm : bgms) {
    std::string file = Utils::Services().Get<Catalog>().GetSound(bgm.key);
    const double seconds = SoundLength(file);
    // Without a known length a track can't be in the playlist, which would go on from it with no
    // wait.
    if (seconds <= 0) continue;
    int number = Utils::AudioManager().AddGroup(
        {.name = bgm.key, .files = {std::move(file)}, .volume = bgmLevel, .loops = true, .isMusic = true});
    _tracks.push_back({bgm.key, number, seconds});
  }
  Game()
      .EvtInputKey.Subscribe([this](int, YorInputKey key, bool isDown) { Handle_InputKey(key, isDown); })
      .EndWith(*this);
  Game()
      .EvtBulletDestroy
      .Subscribe([this](Bullet& bullet) { PlayOneShot(bullet.IsLizi() ? snd_Open_Lizi : snd_Open); })
      .EndWith(*this);
}

void SoundManager::Destroyed() {
  // The groups belong to the app's shared audio manager, so they don't go away with this object's
  // own list.
  for (const Track& track : _tracks) Utils::AudioManager().Remove(track.number);
}

void SoundManager::PlayOneShot(const std::string& sound) const {
  if (!sound.empty()) Utils::AudioManager().PlaySound(sound, Game().BSSetting().Dat_SoundVolum.Val());
}

void SoundManager::PlayNewBgm() {
  StopBgm();
  _playlist = PlaylistAsync();
}

void SoundManager::StopBgm() {
  // Cancelled first, so that the playlist can't start another track after the stop.
  _playlist.Cancel();
  Utils::AudioManager().StopPlay(std::exchange(_playing, {}));
}

Task<> SoundManager::PlaylistAsync() {
  co_await NextFrame();
  while (!_tracks.empty()) {
    // Each track plays once before the list is filled again, though the last of one round may also
    // be the first of the next. PlayNewBgm leaves the list as it is, so a new start goes on with
    // the same round.
    if (_unplayed.empty()) _unplayed = _tracks;
    const Track track = TakeRandom(_unplayed);
    Utils::AudioManager().StopPlay(std::exchange(_playing, track.group));
    Utils::AudioManager().PlaySound(_playing, Game().BSSetting().Dat_BGMVolum.Val());
    // A looping track doesn't end by itself; this wait alone brings the next one.
    co_await Seconds(track.seconds);
  }
}

void SoundManager::SetVol(float percent) {
  percent = std::clamp(percent, 0.f, 1.f);
  BackStageSetting& setting = Game().BSSetting();
  // Compared after clamping, so a key held at either end of the range stores nothing and raises no
  // event.
  if (percent == setting.Dat_SoundVolum.Val() && percent == setting.Dat_BGMVolum.Val()) return;
  setting.Dat_SoundVolum.SetVal(percent);
  setting.Dat_BGMVolum.SetVal(percent);
  VolumeChanged(percent);
}

void SoundManager::SetVol(bool bgmOrEffect, float percent) {
  percent = std::clamp(percent, 0.f, 1.f);
  auto& volume = bgmOrEffect ? Game().BSSetting().Dat_BGMVolum : Game().BSSetting().Dat_SoundVolum;
  if (percent == volume.Val()) return;
  volume.SetVal(percent);
  VolumeChanged(percent);
}

void SoundManager::ChangeVol(int steps) {
  // May go beyond the range, which SetVol cuts: with 10 levels, a step up from 0.95 gives 1.05 and
  // ends as 1.
  SetVol(Game().BSSetting().Dat_SoundVolum.Val() + static_cast<float>(steps) / Defines::SoundVolumeLevelNum);
}

void SoundManager::VolumeChanged(float percent) {
  // The track is already playing as a loop, so this is here to give it the new volume.
  Utils::AudioManager().PlaySound(_playing, Game().BSSetting().Dat_BGMVolum.Val());
  Game().EvtSoundVolumeChanged.Raise(percent);
}

void SoundManager::Handle_InputKey(YorInputKey key, bool isDown) {
  if (key != YorInputKey::BS_Left && key != YorInputKey::BS_Right) return;
  // Comes before the test for the backstage, so that a key pressed in the game and let go in there
  // still stops the change. Letting go of either key stops both.
  if (!isDown) return GetRoutines().StopAll();
  if (Game().IsInBackstage) return;
  const int steps = key == YorInputKey::BS_Right ? 1 : -1;
  GetRoutines().Start([this, steps] { return KeepChangingVolAsync(steps); }).Forget();
}

Task<> SoundManager::KeepChangingVolAsync(int steps) {
  for (;;) {
    // The first step comes with the press itself, the others after each pause until the routine is
    // stopped.
    ChangeVol(steps);
    co_await Seconds(Defines::TimeBackGroundJumpSelect);
  }
}

}  // namespace tidewheel::fishing
