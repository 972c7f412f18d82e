#include "fishing/effects/effect_types.h"

#include "fishing/effects/clip_effects.h"
#include "fishing/effects/small_effects.h"
#include "fishing/effects/volume_viewer.h"

namespace tidewheel::fishing {

void AddEffectTypes(Types& types) {
  types.Add<coin_script, Ef_AutoRotate, Ef_BubbleManager, Ef_CameraAspectSettor, Ef_DestroyDelay,
            Ef_HideCursor, Ef_RandomMoveAtScreen, text_c>();
  types.Add<Ef_DengAnimationFlash, Ef_FishPlaySpecAniInterval>();
  types.Add<UI_VolumeBar, UI_VolumeViewer>();
}

}  // namespace tidewheel::fishing
