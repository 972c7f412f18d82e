/*
 * Registers this folder's components, so that scenes can name them. EaterOdds is left out, as code
 * alone adds it, through GetOrAdd.
 */
#include "fishing/fish/fish_types.h"

#include "fishing/fish/bomb_rules.h"
#include "fishing/fish/fish_eater.h"
#include "fishing/fish/fish_extensions.h"
#include "fishing/fish/generator_plugins.h"

namespace tidewheel::fishing {

void AddFishTypes(Types& types) {
  types.Add<Ef_PlayAnimationWhenEatFish>();
  types.Add<ChangeFishGenerator, FishEx_DepthSet, FishEx_FishEatter, FishEx_LockPos, FishEx_OddsMulti,
            FishEx_RndPosSTB, FishGeneratConfig, FishGeneratorPlugin_Freezebomb, FishGeneratSetter,
            RandomFishOdds, RandomOddsNum>();
  types.Add<FreezeBombRecover, Module_FishTypeBomb2>();
}

}  // namespace tidewheel::fishing
