/*
 * Hands the effect components to the Types registry in one function, with one Add for each group
 * of classes. It keeps no state of its own: the classes appear only as template arguments, and
 * their declarations come from the headers included here.
 */
#include "fishing/effects/effect_types.h"

#include "fishing/effects/blinking.h"
#include "fishing/effects/clip_effects.h"
#include "fishing/effects/coin_stacks.h"
#include "fishing/effects/kill_effects.h"
#include "fishing/effects/lights.h"
#include "fishing/effects/menu_motions.h"
#include "fishing/effects/nets.h"
#include "fishing/effects/score_signs.h"
#include "fishing/effects/small_effects.h"
#include "fishing/effects/sprite_effects.h"
#include "fishing/effects/volume_viewer.h"
#include "fishing/effects/water_surface.h"

namespace tidewheel::fishing {

void AddEffectTypes(Types& types) {
  types.Add<coin_script, Ef_AutoRotate, Ef_BubbleManager, Ef_CameraAspectSettor, Ef_DestroyDelay,
            Ef_HideCursor, Ef_RandomMoveAtScreen, text_c>();
  types.Add<Ef_DengAnimationFlash, Ef_FishPlaySpecAniInterval, Ef_SprAniSpecPlayInterval>();
  // CoinPile is not listed, as it is only the shared base of the first two.
  types.Add<CoinStack, CoinStackImm, CoinStackManager, Ef_CoinStack>();
  types.Add<Ef_DieCircleEmit, Ef_FishDieEffectAdditive, Ef_FreezeBombCountDown, Ef_KillBlueShark,
            Ef_PlayerKillLockFish, Ef_SameTypeBombDie>();
  // Light, the base of three of these, has a pure ShineAsync and cannot be made by itself, so only
  // its kinds are listed. The same holds for MenuMotion in the next group.
  types.Add<back_light, Ef_WaterWave, Ef_WaterWave_pic, little_light1, Moudle_light>();
  types.Add<Chain_zoom, Ef_RendererFlash, GunEff, Move_UP>();
  types.Add<Ef_WebBoom, Ef_WebBubble, Ef_WebGenerate, WebDatas>();
  types.Add<Ef_ScoreUpMax, PopupDigitFishDie>();
  types.Add<Ef_SetupWhenGenerate, Ef_SprAlphaCurve, Ef_SprAlphaSin, Ef_SprAniFramePos, Ef_SpriteSet,
            Ef_TextWithShadow, Ef_TransformScaler>();
  types.Add<UI_VolumeBar, UI_VolumeViewer>();
}

}  // namespace tidewheel::fishing
