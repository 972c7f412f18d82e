/*
 * Answers questions about a spin by reading its JSON anew at each call; only the pay ratio is
 * worked out once and kept. So what SetWin, UpdateGame or another view of the same object writes
 * shows in the next answer. The constructor first refuses numbers that the later arithmetic can't
 * bear. Whether the bet is over rests on several answers: the end mark, the free spins left, and
 * whether a new round of them is about to begin.
 */
#include "slots/framework/spins/spin_result.h"

#include <cmath>

#include "core/data/amounts.h"
#include "core/data/json_fields.h"

namespace tidewheel::slots {

using core::ContainsKey;
using core::GetInt;
using core::GetLong;

Layout ToLayout(const Json& reels) {
  Layout layout;
  for (const Json& reel : reels) layout.push_back(core::ToStringList(reel));
  return layout;
}

SpinResult::SpinResult(Json data) : _data(std::move(data)) {
  constexpr double most = 1e9;  // far more than any game has, and two of them still are an int
  // GetRealWin and the ratio divide by it. A missing field passes, as it counts as 1,000,000.
  if (BetBase() <= 0) throw JsonError("\"bet_standard\" must be more than 0");
  if (std::abs(Boost()) > most) throw JsonError("\"boost\" is out of range");
  for (double count : {FreeSpins(), FreePlayed()}) {
    if (std::abs(count) > most) throw JsonError("a number of free spins is out of range");
  }
  // Fixed here, so a later SetWin leaves it alone. A win of 1,234,567 at 1,000,000 is 1.234567,
  // times 1000 and rounded 1235, and so 1.235.
  double ratio = static_cast<double>(Win()) / static_cast<double>(BetBase());
  _payRatio = std::round(ratio * 1000) / 1000;
}

int64_t SpinResult::Id() const { return GetLong(_data, "id", 0); }
int64_t SpinResult::BetBase() const { return GetLong(_data, "bet_standard", 1'000'000); }
int64_t SpinResult::Win() const { return GetLong(_data, "win", 0); }
void SpinResult::SetWin(int64_t win) { _data.Set("win", win); }

// At a bet of 50,000 and a standard bet of 1,000,000, a `winBase` of 250,030 gives 12,501.5, which
// becomes 12,502.
int64_t SpinResult::GetRealWin(int64_t bet, int64_t winBase) const {
  return core::ToAmount(
      std::round(static_cast<double>(bet) * static_cast<double>(winBase) / static_cast<double>(BetBase())));
}

Json SpinResult::Events() const { return _data["events"]; }

Json SpinResult::FindEvent(std::string_view type) const {
  for (const Json& event : Events()) {
    if (event["type"].Text() == type) return event;
  }
  return {};
}

Json SpinResult::Game() const { return _data["game"]; }
void SpinResult::UpdateGame(Json game) { _data.Set("game", std::move(game)); }
int SpinResult::FreeSpins() const { return GetInt(Game(), "freespins", 0); }
int SpinResult::FreePlayed() const { return GetInt(Game(), "free_played", 0); }
double SpinResult::Boost() const { return core::GetDouble(Game(), "boost", 1); }
int SpinResult::WinBoost() const { return GetInt(_data, "win_boost", 0); }

bool SpinResult::CanDoubleWin() const {
  return ContainsKey(_data, "double_win_offer") || ContainsKey(_data, "chip_double_win_offer");
}
bool SpinResult::CanReFree() const {
  return ContainsKey(_data, "re_free_offer") || ContainsKey(_data, "chip_re_free_offer");
}
bool SpinResult::CanReSpin() const {
  return ContainsEvent("respin_offer") || ContainsKey(_data, "re_spin_offer");
}
bool SpinResult::IsPaidReFree() const { return core::GetBool(_data, "paid_re_free", false); }
bool SpinResult::IsPaidReSpin() const { return core::GetBool(_data, "paid_re_spin", false); }

int SpinResult::ReSpinRounds() const { return GetInt(_data["re_spin_offer"], "rounds", 0); }

int SpinResult::ReSpinLastRounds() const {
  if (!IsPaidReSpin()) return 0;
  Json offer = FindEvent("respin_offer");
  // Without the event, all rounds that the offer names count as played.
  return offer.IsNone() ? ReSpinRounds() : GetInt(offer, "last_rounds", 0);
}

void SpinResult::UpdatePaidReFree(const Json& data) {
  if (ContainsKey(data, "paid_re_free")) _data.Set("paid_re_free", data["paid_re_free"]);
}
void SpinResult::UpdatePaidReSpin(const Json& data) {
  if (ContainsKey(data, "paid_re_spin")) _data.Set("paid_re_spin", data["paid_re_spin"]);
}

bool SpinResult::IsEndBet() const {
  // A bought re-free or re-spin keeps the bet open, even if the data also has a mark of its end.
  if (IsPaidReFree() || IsPaidReSpin()) return false;
  return ContainsKey(_data, "initial_layout") || ContainsEvent("bet_finish");
}

bool SpinResult::IsFreeSpinBegin() const {
  // Either there are spins left and none is played yet, say 8 and 0, or none is left but an event
  // still brings a new round.
  return (FreeSpins() > 0 && FreePlayed() == 0) || !SetFreeModeEvent().IsNone();
}

Json SpinResult::SetFreeModeEvent() const {
  // With spins left there is no mode to choose, whatever the events say. Below, "free_respin" goes
  // before "freespin_begin" if both are there.
  if (FreeSpins() > 0) return {};
  Json again = FindEvent("free_respin");
  return again.IsNone() ? FindEvent("freespin_begin") : again;
}

Json SpinResult::SlotsLayout() const {
  // A layout given outright goes before the one in which the first spin event ends.
  return ContainsKey(_data, "initial_layout") ? _data["initial_layout"] : FindEvent("spin")["result"];
}

}  // namespace tidewheel::slots
