/*
 * Registers the looks of symbols that can be made as objects, so that a scene can refer to them by
 * class. Both calls take the classes as template arguments, which is why the headers with their
 * full definitions are included here. A new look has to be added to one of the lists as well as to
 * its header.
 */
#include "slots/legacy/effects/effect_types.h"

#include "slots/legacy/effects/animator_effects.h"
#include "slots/legacy/effects/colour_effects.h"
#include "slots/legacy/effects/copy_effects.h"
#include "slots/legacy/effects/layer_effects.h"
#include "slots/legacy/effects/motion_effects.h"
#include "slots/legacy/effects/swap_effects.h"
#include "slots/legacy/effects/visibility_effects.h"

namespace tidewheel::legacy {

void AddEffectTypes(Types& types) {
  types.Add<AdvRotateEffect, BlinkingEffect, ChangeSortingLayerEffect, CoinRotateEffect, ColorBlinkingEffect,
            DestroyEffect, FadeEffect, FadeEffect2, FadeEffectGroup, FlashEffect, HideImages, HideObject,
            LightEffect, ObjectsActiveEffect, ObjectsBlinkingEffect, ReSetMaterialEffect, RedEnvelopEffect,
            RotateEffect, SetMaterialEffect, ShakeRotateEffect, ShowHideObject, ShowImages, ShowObject,
            ShowObject2, ZoomEffect, ZoomTimesEffect>();
  // CopyEffect and StepEffect are in neither list: they have pure virtual methods, so no object
  // can be made of them.
  types.Add<AddFreeGameEffect, AnimationEffect, AnimationPlayEffect, AnimatorEffect, AnimatorPlayEffectV2,
            AnimatorResetEffect, BeginEndEffect, ChangeImageEffect, ChangeRotateImageEffect,
            CoinCollectEffect, JellyEffect, PlayAnimationEffect, PlaySoundsEffect, PushUpStickyLayerEffect,
            ReplaceEffect, ReplaceEffect2, ReplaceEffect3, ResetCoinEffect, ResetFreeModeEffect,
            ResetHideObject, ResetLayerEffect, ResetReplaceEffect, ResetReplaceEffect3, ResetShowHideObject,
            ShinningEffect, ShinyReflectEffec, TransformEffect>();
}

}  // namespace tidewheel::legacy
