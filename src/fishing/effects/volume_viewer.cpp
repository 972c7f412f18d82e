/*
 * Shows the volume as a row of lit tiles. UI_VolumeViewer listens for changes, makes a bar for
 * each screen if none stand, and passes the volume on to their UI_VolumeBar.
 */
#include "fishing/effects/volume_viewer.h"

#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void UI_VolumeBar::Created() {
  Object& background = World::Get().Copy(*Prefab_Spr_VolSettingBG, &GetObject());
  background.SetLocalPosition({0, 18.1f});
  for (int i = 0; i < Defines::SoundVolumeLevelNum; ++i) {
    _tiles.push_back(World::Get().Copy(*Prefab_Spr_VolSettingTile, &background));
    _tiles.back()->SetLocalPosition({20 * static_cast<float>(i) - 150.5f, 0, -0.1f});
  }
  ChangeVol(0);
}

void UI_VolumeBar::ChangeVol(float volPercent) {
  // Rounds to the nearest step: if there were 10 levels, 0.26 would light 3 tiles.
  const long lit = std::lround(volPercent * Defines::SoundVolumeLevelNum);
  for (long i = 0; const Ref<Object>& tile : _tiles) tile->SetActive(i++ < lit);
}

void UI_VolumeViewer::Created() {
  auto show = [this](float volume) {
    // The bars must be in _bars before the loop below runs. Further changes only update them and
    // do not lengthen their three seconds.
    if (_bars.empty()) ShowBarsAsync().Forget();
    for (const Ref<Object>& bar : _bars) bar->Get<UI_VolumeBar>()->ChangeVol(volume);
  };
  Game().EvtSoundVolumeChanged.Subscribe(show).EndWith(*this);
}

Task<> UI_VolumeViewer::ShowBarsAsync() {
  _bars =
      Game().CopyForEachScreen(Prefab_VolBar->GetObject(), GetObject(), Defines::GlobleDepth_GameDataViewer);
  co_await Seconds(3);
  // Emptying _bars lets the next change make new ones.
  for (const Ref<Object>& bar : std::exchange(_bars, {})) bar->Destroy();
}

}  // namespace tidewheel::fishing
