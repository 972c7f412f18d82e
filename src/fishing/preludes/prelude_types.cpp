#include "fishing/preludes/prelude_types.h"

#include "fishing/preludes/side_emitters.h"

namespace tidewheel::fishing {

void AddPreludeTypes(Types& types) {
  types.Add<FishGenerateWhenEnterWorld, ScenePreludeEx_Freeezebomb>();
  types.Add<ScenePrelude_BigFishLineLR, ScenePrelude_SharkEmitLR>();
}

}  // namespace tidewheel::fishing
