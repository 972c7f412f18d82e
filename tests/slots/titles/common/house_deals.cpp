/*
 * Loads the deals of the small server once and works out what they pay, in bets. MeanWin descends
 * through lists, "any", "run" and "of" until it meets plain results, and hands a run to
 * MeanWinOfRun, which calls it back for each result. WinIn doesn't average: it reads from the
 * events of one result which lines won and how much. The folder is given by a relative path, so
 * the tests must run from the directory that holds content.
 */
#include "tests/slots/titles/common/house_deals.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/json/record.h"
#include "engine/platform/folder.h"
#include "slots/reels/symbol_name.h"

namespace tidewheel {
namespace {

constexpr double usualBet = 1'000'000;

double BetOf(const Json& result) {
  return result["bet_standard"].IsNone() ? usualBet : result["bet_standard"].Real();
}

// The list that names what has won, in one of the forms that events have: {"lines": …} or {"result": {…}}.
Json LinesIn(const Json& event) {
  return event["lines"].IsNone() ? event["result"]["lines"] : event["lines"];
}

// If no free game has won, the last is drawn until it does.
double MeanWinOfRun(const Json& file, const Json& run) {
  // `nothing` is the chance that no free game so far has won, and `lastThatWins` the mean of the
  // last one if it does win. With two free games that each lose half the time and win 1 bet on
  // average, the sum is 2, `nothing` is 0.25 and the last is worth 1 / 0.5 = 2, which makes 2.5.
  double win = 0, nothing = 1, lastThatWins = 0;
  for (const Json& result : run) {
    win += MeanWin(file, result);
    if (FromJson<int>(result["game"]["free_played"]) == 0) continue;
    const Json spins = result["of"].IsNone() ? Json::Array({result}) : file["spins"][result["of"].Text()];
    double losing = 0;
    for (const Json& spin : spins) losing += spin["win"].Real() <= 0;
    losing /= static_cast<double>(spins.Size());
    nothing *= losing;
    // The losing spins add nothing to the mean, so dividing it by the share of winning ones gives
    // the mean of those alone. Where all lose there is no winning one to draw, and the division
    // would be by zero.
    lastThatWins = losing < 1 ? MeanWin(file, spins) / (1 - losing) : 0;
  }
  return win + nothing * lastThatWins;
}

}  // namespace

const Json& HouseDeals() {
  static const Json deals = [] {
    // A directory is listed in no fixed order, so the set sorts the names. Each stem is read again
    // with .json added, so every entry needs a file of that name.
    std::set<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator("content/server/deals"))
      names.insert(entry.path().stem());
    const Json all = Json::Object();
    for (const std::string& name : names)
      all.Set(name, Json::Parse(Folder("content/server/deals").Read(name + ".json").value()));
    return all;
  }();
  return deals;
}

std::vector<std::string> DealtGames() {
  std::vector<std::string> names;
  for (auto [name, file] : HouseDeals().Members()) names.emplace_back(name);
  return names;
}

std::vector<Json> SingleDeals(const Json& deals) {
  std::vector<Json> single;
  for (const Json& deal : deals) {
    if (deal["any"].IsNone()) {
      single.push_back(deal);
    } else {
      // An "any" may hold another one, hence the recursion. The weight of the outer deal isn't
      // passed on to those inside.
      for (const Json& each : SingleDeals(deal["any"])) single.push_back(each);
    }
  }
  return single;
}

double MeanWin(const Json& file, const Json& deals) {
  if (deals.IsArray()) {
    double win = 0, weights = 0;
    for (const Json& deal : deals) {
      // A deal without a weight counts as 1. Wins of 0 at weight 3 and 4 without a weight give 4 /
      // 4 = 1 bet. The list must not be empty, as the sum of the weights divides.
      const double weight = deal["weight"].IsNone() ? 1 : deal["weight"].Real();
      win += weight * MeanWin(file, deal);
      weights += weight;
    }
    return win / weights;
  }
  if (!deals["any"].IsNone()) return MeanWin(file, deals["any"]);
  if (!deals["run"].IsNone()) return MeanWinOfRun(file, deals["run"]);

  double win = deals["of"].IsNone() ? deals["win"].Real() / BetOf(deals)
                                    : MeanWin(file, file["spins"][deals["of"].Text()]);
  const Json choices = file["free_modes"][deals["free_modes"].Text()];
  // Each mode is taken as equally likely: two that are worth 10 and 20 bets add 15 to the win of
  // the deal itself.
  for (auto [mode, deal] : choices.Members())
    win += MeanWin(file, deal) / static_cast<double>(choices.Size());
  return win;
}

ToldWin WinIn(const Json& result, const Json& wilds) {
  const auto areWild = FromJson<std::vector<std::string>>(wilds);
  ToldWin told;
  Json cells;
  for (const Json& event : result["events"]) {
    // Lines name only places, so they are read on the cells of the latest spin event, which has to
    // come before them.
    if (event["type"] == "spin") cells = event["result"];
    auto add = [&](const Json& line) {
      const Json places = line.IsObject() ? line["positions"] : line;
      if (line.IsObject()) told.bets += line["pays"].Real() / BetOf(result);
      std::string symbol;
      // The first symbol that isn't wild gives the line its name. On a line of wilds alone the
      // loop runs out and the last wild stays. All places count towards the length either way.
      for (const Json& place : places) {
        const std::string name = cells[place[0].Unsigned()][place[1].Unsigned()].Text();
        symbol = slots::TrimName(name);
        if (std::ranges::find(areWild, symbol) == areWild.end()) break;
      }
      told.lines.emplace_back(symbol, places.Size());
    };
    const Json lines = LinesIn(event);
    if (lines.IsNone()) continue;
    // Lines come either as a list or as an object by their numbers, with one loop for each form.
    for (const Json& line : lines) add(line);
    for (auto [number, line] : lines.Members()) add(line);
    // This is in bets already and is added as it stands, unlike the amounts below, which are
    // divided by the bet. Of those only the first that is present counts, so that one win isn't
    // added twice.
    if (!event["pays"].IsNone()) told.bets += event["pays"].Real();
    for (const char* amount : {"slots_win", "win"}) {
      if (event[amount].IsNone()) continue;
      told.bets += event[amount].Real() / BetOf(result);
      break;
    }
  }
  return told;
}

}  // namespace tidewheel
