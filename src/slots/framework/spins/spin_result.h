#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/json.h"

namespace tidewheel::slots {

using Layout = std::vector<std::vector<std::string>>;  // the symbols of each reel, the lowest first
Layout ToLayout(const Json& reels);

// What one spin brings. The server makes results ahead, for a standard bet; the client plays them from a
// queue. This is a view of the server's own object: titles read their own members there, and whatever is
// written shows in all views of it.
class SpinResult {
 public:
  // Throws a JsonError for numbers that nothing can be played by.
  explicit SpinResult(Json data);

  const Json& Data() const { return _data; }
  int64_t Id() const;       // rises from result to result
  int64_t BetBase() const;  // the standard bet that it was made for
  int64_t Win() const;      // at that bet; once it is played, at the player's
  void SetWin(int64_t win);
  double PayRatio() const { return _payRatio; }  // win / bet, to 3 decimals
  // An amount at the standard bet, at this one; halves go away from zero.
  int64_t GetRealWin(int64_t bet, int64_t winBase) const;

  Json Events() const;                          // absent when it has none
  Json FindEvent(std::string_view type) const;  // the first of that type; absent
  bool ContainsEvent(std::string_view type) const { return !FindEvent(type).IsNone(); }

  // How the game stands after it.
  Json Game() const;
  void UpdateGame(Json game);
  int FreeSpins() const;   // left
  int FreePlayed() const;  // of the present round
  double Boost() const;    // the multiplier that it was made for
  int WinBoost() const;    // the level of the show before the win's

  // What may be bought after it, and what was.
  bool CanDoubleWin() const;
  bool CanReFree() const;
  bool CanReSpin() const;
  bool IsPaidReFree() const;
  bool IsPaidReSpin() const;
  int ReSpinRounds() const;      // that the offer of a re-spin names
  int ReSpinLastRounds() const;  // of a bought re-spin: the rounds already played
  // Take over what `data` says of it, if it does.
  void UpdatePaidReFree(const Json& data);
  void UpdatePaidReSpin(const Json& data);

  bool IsEndBet() const;
  bool IsFreeSpinBegin() const;
  // Nothing more of the bet is to be played.
  bool IsBetOver() const { return IsEndBet() && FreeSpins() == 0 && !IsFreeSpinBegin(); }
  // The event with which a round of free spins begins, or begins anew, whose mode the player has yet to
  // choose; absent.
  Json SetFreeModeEvent() const;

  // What the reels show; absent, or empty, when that is nothing.
  Json SlotsLayout() const;
  Layout SlotsLayoutList() const { return ToLayout(SlotsLayout()); }

 private:
  Json _data;
  double _payRatio;
};
using SpinResultRef = std::shared_ptr<SpinResult>;

}  // namespace tidewheel::slots
