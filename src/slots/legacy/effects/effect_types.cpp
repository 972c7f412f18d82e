#include "slots/legacy/effects/effect_types.h"

#include "slots/legacy/effects/colour_effects.h"
#include "slots/legacy/effects/motion_effects.h"
#include "slots/legacy/effects/visibility_effects.h"

namespace tidewheel::legacy {

void AddEffectTypes(Types& types) {
  types.Add<AdvRotateEffect, BlinkingEffect, ChangeSortingLayerEffect, CoinRotateEffect, ColorBlinkingEffect,
            DestroyEffect, FadeEffect, FadeEffect2, FadeEffectGroup, FlashEffect, HideImages, HideObject,
            LightEffect, ObjectsActiveEffect, ObjectsBlinkingEffect, ReSetMaterialEffect, RotateEffect,
            SetMaterialEffect, ShakeRotateEffect, ShowHideObject, ShowImages, ShowObject, ShowObject2,
            ZoomEffect, ZoomTimesEffect>();
}

}  // namespace tidewheel::legacy
