#pragma once

#include "engine/object/object.h"

namespace tidewheel::fishing {

// A tile for each step of the volume.
class UI_VolumeBar : public Component {
 public:
  void ChangeVol(float volPercent);

 private:
  void Created() override;

  Ref<Object> Prefab_Spr_VolSettingBG, Prefab_Spr_VolSettingTile;
  std::vector<Ref<Object>> _tiles;

  BOOST_DESCRIBE_CLASS(UI_VolumeBar, (Component), (), (),
                       (Prefab_Spr_VolSettingBG, Prefab_Spr_VolSettingTile))
};

// When the volume changes, a bar stands on each screen for three seconds.
class UI_VolumeViewer : public Component {
 private:
  void Created() override;
  Task<> ShowBarsAsync();

  Ref<UI_VolumeBar> Prefab_VolBar;
  std::vector<Ref<Object>> _bars;

  BOOST_DESCRIBE_CLASS(UI_VolumeViewer, (Component), (), (), (Prefab_VolBar))
};

}  // namespace tidewheel::fishing
