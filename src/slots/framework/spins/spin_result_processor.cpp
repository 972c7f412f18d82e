#include "slots/framework/spins/spin_result_processor.h"

#include <cmath>
#include <functional>

#include "core/data/amounts.h"
#include "core/data/json_fields.h"
#include "engine/base/log.h"

namespace tidewheel::slots {
namespace {

// Amounts in the events of a title. A way leads through objects and lists: "rounds[].win" is the win of each
// round, "win_per_line[]" each of its members.
struct Amounts {
  std::string_view games, event, way;
  std::string_view kind{};   // counts only when the event's "bonus_type" is this one
  bool inAllEvents = false;  // not only in the first of that type
  bool isMixed = false;      // only whole numbers are amounts: other prizes are named, or multiply
};

constexpr Amounts ofTitles[] = {
    {"lantern_reels eye_reels", "bolt_win", "scores[]"},
    {"lantern_reels eye_reels", "bolt_win", "total_win"},
    {"lantern_reels eye_reels", "bolt_grand_jackpot", "scores"},
    {"divadiz_ada", "bonus_game", "win"},
    {"dragon_reels", "jackpot", "win"},
    {"wish_jackpot", "bonus_game", "win", "jackpot"},
    {"wish_jackpot", "bonus_game", "win", "wild"},
    {"wish_jackpot", "bonus_game", "jackpots[]", "jackpot"},
    {"marsh_heroes", "bonus_game", "rounds[].win"},
    {"cash_catch", "spin", "win_per_line[]"},
    {"cash_catch", "bonus_game", "data.money_array[]", "money_catch"},
    {"cash_catch", "bonus_game", "data.jackpots[]"},
    {"cash_catch", "bonus_game", "data.win"},
    {"cash_catch", "bonus_game", "data.bonus_wheel[]", {}, false, true},
    {"dozur88", "roll", "result[].dividend"},
    {"dozur88", "random_prize", "amount"},
    {"lucky_doors", "bonus_game", "jackpots[]"},
    {"lucky_doors", "bonus_game", "win"},
    {"lucky_doors", "red_envelope", "win"},
    {"third_prince", "battle", "win[]"},
    {"heaven_earth", "lines", "slots_win"},
    {"heaven_earth", "special_bonus_game", "bet"},
    {"heaven_earth", "special_bonus_game", "win"},
    {"heaven_earth", "bonus_game", "choice[]", {}, true},
    {"bright_luck_zerezuruve ocean_doors", "bonus_game", "win"},
    {"bright_luck_zerezuruve ocean_doors", "reel_jackpot", "win"},
    {"bright_luck_zerezuruve ocean_doors", "picking_jackpot", "win"},
    {"bright_luck_zerezuruve ocean_doors", "bonus", "win"},
    {"treasure_choice gem_chest fortune", "bonus_game", "win"},
    {"nvwa", "spin", "jackpot_win"},
    {"zerez_beer", "battle", "win[]"},
    {"zerez_beer", "wheel_game", "last_win"},
};

bool Names(std::string_view games, std::string_view name) {
  if (name.empty()) return false;
  for (size_t start = 0; start < games.size();) {
    size_t end = std::min(games.find(' ', start), games.size());
    if (games.substr(start, end - start) == name) return true;
    start = end + 1;
  }
  return false;
}

using Convert = std::function<Json(const Json& amount)>;

// In whatever form the number comes. What is none stays, and the result is played all the same.
Json Converted(const Json& amount, const SpinResult& result, int64_t bet) {
  try {
    return result.GetRealWin(bet, FromJson<int64_t>(amount));
  } catch (const JsonError& failure) {
    LogError("SpinResultProcessor", "an amount of result {}: {}", result.Id(), failure.what());
    return amount;
  }
}

bool IsWholeNumber(const Json& value) {
  return value.Kind() == JsonKind::Integer ||
         (value.Kind() == JsonKind::Real && value.Real() == std::trunc(value.Real()));
}

void ConvertAt(const Json& holder, std::string_view way, const Convert& convert) {
  size_t dot = way.find('.');
  std::string_view rest = dot == way.npos ? "" : way.substr(dot + 1);
  std::string_view name = way.substr(0, dot);
  auto convertEntry = [&](const Json& in, auto key) {
    rest.empty() ? in.Set(key, convert(in[key])) : ConvertAt(in[key], rest, convert);
  };
  if (!name.ends_with("[]")) {
    if (core::ContainsKey(holder, name)) convertEntry(holder, name);
    return;
  }
  name.remove_suffix(2);
  Json entries = holder[name];
  for (size_t i = 0; entries.IsArray() && i < entries.Size(); ++i) convertEntry(entries, i);
  for (auto [key, value] : entries.Members()) convertEntry(entries, key);
}

void ConvertSpin(const Json& spin, const Convert& convert) {
  for (const char* key : {"slots_win", "win", "last_win"}) {
    if (!core::ContainsKey(spin, key)) continue;
    spin.Set("win", convert(spin[key]));
    break;
  }
  ConvertAt(spin, "rounds[].last_win", convert);
  ConvertAt(spin, "rounds[].win", convert);
}

}  // namespace

void SpinResultProcessor::Process(SpinResult& result, int64_t bet, int64_t pendingWin) const {
  Convert convert = [&](const Json& amount) { return Converted(amount, result, bet); };
  Convert convertPrize = [&](const Json& prize) { return IsWholeNumber(prize) ? convert(prize) : prize; };
  result.SetWin(result.GetRealWin(bet, result.Win()));
  if (Json spin = result.FindEvent("spin"); !spin.IsNone()) ConvertSpin(spin, convert);
  ConvertAt(result.FindEvent("red_packet"), "win", convert);
  if (Json bonus = result.FindEvent("bonus_game"); bonus["game_type"].Text() == "three_wheel")
    ConvertAt(bonus, "paytable[]", convert);
  if (Json end = result.FindEvent("freespin_end"); !end.IsNone())
    end.Set("total_win", core::Sum(pendingWin, result.Win()));

  for (std::string_view way : _own) {
    const size_t dot = way.find('.');
    for (const Json& event : result.Events()) {
      if (event["type"].Text() == way.substr(0, dot)) ConvertAt(event, way.substr(dot + 1), convert);
    }
  }
  for (const Amounts& each : ofTitles) {
    if (!Names(each.games, _gameName)) continue;
    for (const Json& event : result.Events()) {
      if (event["type"].Text() != each.event) continue;
      Json kind = each.way.starts_with("data.") ? event["data"]["bonus_type"] : event["bonus_type"];
      if (each.kind.empty() || kind.Text() == each.kind) {
        ConvertAt(event, each.way, each.isMixed ? convertPrize : convert);
      }
      if (!each.inAllEvents) break;
    }
  }
}

}  // namespace tidewheel::slots
