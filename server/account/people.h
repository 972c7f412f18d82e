#pragma once

#include "server/base/casino.h"

// The players as they see each other. The house's own are in content/server/people.json.
namespace tidewheel::server {

// Of the player, or of another by casino.As: "id", "uuid", "avatar", "nickname", "nationality", "vip_level".
Json BriefInfo(Casino& casino);
// All that his profile shows: also "gender", "slogan", "level" and his money.
Json PublicProfile(Casino& casino);

// One of those that players choose from. All other players see it, so no address of his own goes.
std::string ChosenAvatar(Casino& casino, const Call& call);

// What another player's code brings, once. None when nobody else has it.
Json RedeemCodeOfPlayer(Casino& casino, const std::string& code);

// Tells the player whom he has blocked.
Json BlockListEvent(Casino& casino);
bool HasBlocked(Casino& casino, PlayerId other);
// Those of them who haven't blocked the speaker.
std::vector<PlayerId> Hearers(Casino& casino, PlayerId speaker, std::vector<PlayerId> among);

}  // namespace tidewheel::server
