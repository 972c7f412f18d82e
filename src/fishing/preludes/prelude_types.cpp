/*
 * Enters the component types of the preludes, and the two helpers that work beside them, in the
 * given type collection.
 */
#include "fishing/preludes/prelude_types.h"

#include "fishing/preludes/flow.h"
#include "fishing/preludes/flowers.h"
#include "fishing/preludes/rings.h"
#include "fishing/preludes/shoals.h"
#include "fishing/preludes/side_emitters.h"

namespace tidewheel::fishing {

void AddPreludeTypes(Types& types) {
  types.Add<FishGenerateWhenEnterWorld, ScenePreludeEx_Freeezebomb>();
  // Formation, ShoalFormation, FlowerFormation and RingFormation are abstract bases, so they
  // aren't listed.
  types.Add<ScenePrelude_BigFishLineLR, ScenePrelude_FlowerEmit, ScenePrelude_FlowerEmitCircle,
            ScenePrelude_Road, ScenePrelude_SharkEmitLR, ScenePrelude_Transition, ScenePrelude_TransitionX,
            ScenePrelude_TwoCircleRotate, ScenePrelude_TwoCircleRotateSin, ScenePrelude_UpDownFlow>();
}

}  // namespace tidewheel::fishing
