#pragma once

#include <string>

#include "server/base/features.h"

// A session is a player's place in one zone, and stays when he leaves: Kept("sessions/<id>"). It has "id",
// "zone", "game", "currency", and whatever the kind of its game keeps there. That is the "kind" in the game's
// file (see GameKind), or else "slots".
namespace tidewheel::server {

// He goes into a game, out of the one that he is in. Gives the whole answer, not yet encrypted.
Json EnterZone(Casino& casino, const std::string& zoneId);

// One of the player's own. Refuses the call when there is none.
Json FindSession(Casino& casino, const std::string& id);
// The one that he has entered and not left; none in the lobby.
Json PresentSession(Casino& casino);

// These records of what was played there. Refuses more than can have waited for an answer.
Json CheckedRecords(Casino& casino, const Json& session, const Json& records);
// Books the call's "confirm_infos", and gives the answer that tells what they have changed.
Json BookAll(Casino& casino, const Json& session, const Call& call);

// He leaves his game, or has been ended in it. Takes the records that had not been confirmed then, in the
// call's "pending_confirm_infos", and gives the events that follow from all that. They are his, unless
// another has `played` there, who can only gain by them.
Json EndVisit(Casino& casino, const Call& call, PlayerId played = nobody);

}  // namespace tidewheel::server
