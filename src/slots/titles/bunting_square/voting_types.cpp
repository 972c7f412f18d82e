/*
 * Adds the title's components, from the cells and the bonus to the room, seats and slot game, to
 * the list of types it is given.
 */
#include "engine/object/scene_reader.h"
#include "slots/titles/bunting_square/room_view.h"
#include "slots/titles/bunting_square/slot_game.h"
#include "slots/titles/bunting_square/voting_game.h"

namespace tidewheel::bunting_square {

void AddTypes(Types& types) {
  types.Add<VoteSlot, VotingGame, VotingGameBonus, VotingGameBonusRoundIndicator, VotingGameInstaller,
            VotingRoom, VotingSeat, VotingSlotGame, VotingSlotGameRoundIndicator>();
}

}  // namespace tidewheel::bunting_square
