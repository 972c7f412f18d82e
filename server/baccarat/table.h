#pragma once

#include "server/baccarat/rules.h"
#include "server/room/room.h"

namespace tidewheel::server {

// The baccarat table of one zone, as the Casino's player has it before him. Rounds follow each other while
// a real player is there. The game's file has "table":
//
//   {"betting_seconds": 15, "squeeze_seconds": 9, "max_bet": 100000, "guests": [7, 8], "first_chips": 20000}
//
// Without "squeeze_seconds" no card is squeezed.
class BaccaratTable {
 public:
  BaccaratTable(Casino& casino, int64_t zone);

  // Who can't pay the smallest bet gets some chips, once a day.
  void HelpOut();
  // Begins a round, unless one is under way.
  void Open();
  // What is due when the table's timer has run out.
  void GoOn();
  // The chip values, the table, the phase, the road, and a squeeze that is under way.
  void Describe(const Json& events) const;
  // The next cards of the shoe.
  void Stack(const Json& cards) const;

  // These refuse unless he sits, bets are taken, and he can pay for all of it, with help or without.
  void Bet(const std::string& side, int64_t value);
  void BetPacked(const std::string& mode);
  // Hands his frames on, if it is he who squeezes.
  void Squeeze(const Json& cardIndex, const Json& frames);
  // Nobody waits any longer for one who has left.
  void EndSqueezeOfWhoIsGone();
  // For one of the house's players: a chip or two, somewhere.
  void BetAsGuest();

 private:
  void BeginBetting();
  void PlanRound();
  void PlanShowing(const std::string& side, const std::vector<int>& slots);
  void Plan(const Json& events, double seconds);
  void Perform(const Json& step);
  void BeginSqueeze(const Json& event);
  void NoteSqueezed(const Json& cardIndex, const Json& lastFrame);
  double SecondsPlanned() const;
  void PayWin(PlayerId player, int64_t win);
  void Settle();
  void GoOnIn(double seconds);
  void SetPhase(const char* status, double seconds);
  void Wait(double seconds);
  void Place(const Json& chips);
  int64_t SmallestBet() const;
  Json LackOfChips() const;
  void Shuffle() const;
  int Draw();
  PlayerId HighestBettor(const std::string& side) const;
  Json BetsBySeat() const;
  Json PhaseEvent() const;
  void Tell(const Json& events) const { _casino.PushOn(_room.Channel(), events); }

  Casino& _casino;
  int64_t _zone;
  Room _room;
  Json _rules, _state;
};

}  // namespace tidewheel::server
