/*
 * Registers this title's types with the Types it is given, in groups that roughly follow the
 * states of the game: the frame around them, the main state, the bonus and progressive games, the
 * ice wall and bay battle, the nest, and the types for rehearsal.
 */
#include "slots/titles/dragon_playhouse/bay_battle_slot.h"
#include "slots/titles/dragon_playhouse/bonus_slots.h"
#include "slots/titles/dragon_playhouse/dragon_nest_game.h"
#include "slots/titles/dragon_playhouse/ice_wall_slot.h"
#include "slots/titles/dragon_playhouse/main_features.h"
#include "slots/titles/dragon_playhouse/progressive_game.h"
#include "slots/titles/dragon_playhouse/rehearsal.h"
#include "slots/titles/dragon_playhouse/slots_game.h"

namespace tidewheel::dragon_playhouse {

void AddTypes(Types& types) {
  types.Add<GameStateRendererManager, ZuvGameInstaller, ZuvGameStateRendererLoader, ZuvSlotsGame, ZuvSuperWin,
            ZuvTransitionAnimationPlayer>();
  // FeatureRenderNode is missing on purpose from this list: its RenderAsync is pure virtual, so no
  // object of it can exist. The three nodes that derive from it stand here instead.
  types
      .Add<BreathFireDragon, Fire, ZUVMainSlots, ZUVMainSlotsBeforeSpinRenderNode,
           ZUVMainSlotsBeforeStopRenderNode, ZUVMainSlotsCopyWildRenderNode, ZUVMainSlotsDragonFireRenderNode,
           ZUVMainSlotsReelsBattleRenderNode, ZUVMainSlotsWinningRenderNode>();
  types.Add<BonusJackpotController, BonusSlotsSetResultRenderNode, ProgressiveGame, ProgressiveGameRenderNode,
            Sigil, TitleController, ZUVBonusSlots>();
  types.Add<Elevator, ZuvBayBattleSlot, ZuvIceWallSlot>();
  types.Add<DragonNestCoin, DragonNestCoinPickGame, DragonNestEgg, MultiplierTextController, RollController,
            ZuvDragonNestGame>();
  types.Add<SwitchStateTest, ZuvMockInstaller, ZuvSlotsTestSpin>();
}

}  // namespace tidewheel::dragon_playhouse
