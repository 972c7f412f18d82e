/*
 * Hands the component classes for bullets, guns and the gain window to Types in one call, in
 * alphabetical order.
 */
#include "fishing/shots/shot_types.h"

#include "fishing/shots/bullet_modules.h"
#include "fishing/shots/gain_adjuster.h"
#include "fishing/shots/gun_lizi_gettor.h"

namespace tidewheel::fishing {

void AddShotTypes(Types& types) {
  types.Add<BulletScoreRecover, GainAdjuster, GunLiziGettor, GunLiziGettorMain, Module_Bullet,
            Module_BulletLizi, Module_BulletSplit>();
}

}  // namespace tidewheel::fishing
