/*
 * Registers the bonus components in one call; one that is new to the folder must join this list
 * before scenes can name it.
 */
#include "slots/kit/bonus/bonus_types.h"

#include "slots/kit/bonus/rewards_wheel.h"
#include "slots/kit/bonus/three_wheels.h"
#include "slots/kit/bonus/treasure_bonus_game.h"

namespace tidewheel::legacy {

void AddBonusTypes(Types& types) {
  types.Add<BonusGameWindows, BonusPaytable, JackpotResult, ResultsSetUppedWheelGame, RewardCollectEffect,
            RewardsWheel, ThreeWeelBonusGame, TreasureBonusGame, TreasureCoin, TreasureCoins, Wheel>();
}

}  // namespace tidewheel::legacy
