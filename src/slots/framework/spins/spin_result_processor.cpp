/*
 * Rewrites the amounts of a result in place. Process takes the win first, then the events that all
 * titles have, then the ways that this title has added; ConvertAt follows a way and puts the
 * converted amount where it found the old one. Nothing marks an amount as done, so a way that is
 * gone twice, or a second call for the same result, converts it again.
 */
#include "slots/framework/spins/spin_result_processor.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "core/data/amounts.h"
#include "core/data/json_fields.h"
#include "engine/base/log.h"

namespace tidewheel::slots {
namespace {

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

// A real number without a fraction counts too: 500.0 is an amount, 2.5 is not.
bool IsWholeNumber(const Json& value) {
  return value.Kind() == JsonKind::Integer ||
         (value.Kind() == JsonKind::Real && value.Real() == std::trunc(value.Real()));
}

// A way leads through objects and lists: "rounds[].win" is the win of each round, "win_per_line[]" each of
// its members.
void ConvertAt(const Json& holder, std::string_view way, const Convert& convert) {
  // "rounds[].win" splits into the name "rounds[]" and the rest "win". In "win" the rest is empty,
  // so that entry is the amount itself.
  size_t dot = way.find('.');
  std::string_view rest = dot == way.npos ? "" : way.substr(dot + 1);
  std::string_view name = way.substr(0, dot);
  auto convertEntry = [&](const Json& in, auto key) {
    const Json entry = in[key];
    // Not every event has every entry; a way that leads nowhere changes nothing.
    if (entry.IsNone()) return;
    rest.empty() ? in.Set(key, convert(entry)) : ConvertAt(entry, rest, convert);
  };
  if (!name.ends_with("[]")) return convertEntry(holder, name);
  name.remove_suffix(2);
  Json entries = holder[name];
  // The entries may stand in an array or under the keys of an object; each is converted in its
  // place.
  for (size_t i = 0; entries.IsArray() && i < entries.Size(); ++i) convertEntry(entries, i);
  for (auto [key, value] : entries.Members()) convertEntry(entries, key);
}

void ConvertSpin(const Json& spin, const Convert& convert) {
  // The first key that is there gives the amount, but "win" takes the outcome: at twice the
  // standard bet, "slots_win" 200 and "win" 300 make "win" 400. Going on after that would convert
  // the new "win" once more.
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
  result.SetWin(result.GetRealWin(bet, result.Win()));
  if (Json spin = result.FindEvent("spin"); !spin.IsNone()) ConvertSpin(spin, convert);
  ConvertAt(result.FindEvent("red_packet"), "win", convert);
  const bool isOwnWin = std::ranges::count(_amounts, "bonus_game.win") > 0;  // converted with those below
  for (const Json& event : result.Events()) {
    if (event["type"].Text() != "bonus_game") continue;
    const std::string game = event["game_type"].Text();
    if (game == "three_wheel") ConvertAt(event, "paytable[]", convert);
    if (game == "zava_picking" && !isOwnWin) ConvertAt(event, "win", convert);
  }
  // Needs the win at the player's bet, so it must come after SetWin; the sum itself is not
  // converted.
  if (Json end = result.FindEvent("freespin_end"); !end.IsNone())
    end.Set("total_win", core::Sum(pendingWin, result.Win()));

  auto convertOwn = [&](const std::vector<std::string>& ways, const Convert& convertEach) {
    for (std::string_view way : ways) {
      const size_t dot = way.find('.');
      for (const Json& event : result.Events()) {
        // The part before the first dot picks the events: "battle.rounds[].win" follows
        // "rounds[].win" in each event of type "battle".
        if (event["type"].Text() == way.substr(0, dot)) ConvertAt(event, way.substr(dot + 1), convertEach);
      }
    }
  };
  convertOwn(_amounts, convert);
  convertOwn(_prizes, [&](const Json& prize) { return IsWholeNumber(prize) ? convert(prize) : prize; });
}

}  // namespace tidewheel::slots
