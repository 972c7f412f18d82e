/*
 * Registers this title's classes in one call, so that scenes can name them; one that scenes need
 * later belongs in this list.
 */
#include "engine/object/scene_reader.h"
#include "slots/titles/voting_room/room_view.h"
#include "slots/titles/voting_room/slot_game.h"
#include "slots/titles/voting_room/voting_game.h"

namespace tidewheel::voting_room {

void AddTypes(Types& types) {
  types.Add<VoteSlot, VotingGame, VotingGameBonus, VotingGameBonusRoundIndicator, VotingGameInstaller,
            VotingRoom, VotingSeat, VotingSlotGame, VotingSlotGameRoundIndicator>();
}

}  // namespace tidewheel::voting_room
