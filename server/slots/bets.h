#pragma once

#include <cstdint>
#include <string>

#include "server/slots/results.h"

// How the results of game sessions are played. A session (games/game_sessions.h) has
//
//   last         the result that was confirmed last
//   results      those that may be played next, in their order
//   bet          the present bet, or the last one
//   pending_win  what the present bet has won so far; paid when its last result is confirmed
//   paid_win     what the last bet was paid, with what a draw has added
//   booked       the latest records: {"id", "bet", "win"}
//   choice       the answer to his choice of free games, after the last result
//   draw         the one that was sold after the last result: {"price", "answer", "win"}
//   play         that was sold after it, and isn't paid yet: {"offer", "price", "last", "results"}
namespace tidewheel::server {

// Books {"id", "bet"}: a result that a client has played, in this session or another of his. Gives {"bet",
// "win"}, what it has cost and won. It counts once, however often it comes, and what isn't to be played next
// gives nothing. What has come before has "isAgain", too.
Json Book(Casino& casino, const Json& session, const Json& record);
// For a result that can't be booked: it is behind the player, and has won nothing. If it was to pay the bet,
// neither has all else that the bet would have brought.
void Pass(Casino& casino, const Json& session, const Json& record);

// Sells play after the last bet, which goes on with results that begin with such luck. The first one costs
// the bet again. `offer` is what the client calls it, "re_spin" or "re_free".
//
// The answer may be lost, and the player go on without. So it is paid, and the win pending again, when the
// first of these results comes, or when the player has left: he finds it when he comes back.
void SellPlay(Casino& casino, const Json& session, const std::string& offer, const Json& price, Luck luck);
void KeepSoldPlay(Casino& casino, const Json& session);

// Neither results nor sold play are left of the last bet.
bool IsBetOver(const Json& session);

}  // namespace tidewheel::server
