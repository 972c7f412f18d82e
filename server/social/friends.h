#pragma once

#include "server/base/call.h"
#include "server/base/casino.h"

// Who is whose friend. Each of these is what the player does, and tells the other one.
namespace tidewheel::server {

bool AreFriends(Casino& casino, PlayerId other);
// Whether one of the two has ever asked the other.
bool HaveAsked(Casino& casino, PlayerId other);
// Whether one of the two has blocked the other; the second refuses the call then.
bool HasBlock(Casino& casino, PlayerId other);
void CheckNotBlocked(Casino& casino, PlayerId other);

// These give the event for the player himself. Who asks one who has asked him accepts.
Json AskForFriendship(Casino& casino, PlayerId other, const std::string& remark);
Json AnswerFriendRequest(Casino& casino, const std::string& requestId, bool accepts);

}  // namespace tidewheel::server
