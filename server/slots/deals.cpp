/*
 * Turns the deals of a game's file into arrays of results for one player. A deal is drawn by
 * weight, then ResultsOf resolves it: it goes down through "any", fills a run from the pools of
 * spins, and puts another deal before one that is announced. DrawCard keeps the last index of each
 * deck in the shared `_drawn`, so the names of decks must stay the same from call to call. Results
 * are copied before they are changed, which leaves the file as it was read.
 */
#include "server/slots/deals.h"

#include <fmt/core.h>

#include <vector>

#include "engine/json/record.h"
#include "server/base/records.h"

namespace tidewheel::server {

Json Dealer::Deal() {
  const Json deals = _file["results"];
  const size_t drawn = DrawByWeight(_random, deals);
  const std::string name = deals[drawn]["name"].Text();
  return ResultsOf(deals[drawn], name.empty() ? std::to_string(drawn) : name);
}

Json Dealer::DealNamed(const std::string& name) {
  for (const Json& deal : _file["results"]) {
    if (deal["name"].Text() == name) return ResultsOf(deal, name);
  }
  throw std::runtime_error("there is no deal with the name " + name);
}

Json Dealer::ResultsOf(const Json& deal, const std::string& deck) {
  if (const Json any = deal["any"]; !any.IsNone()) {
    const size_t drawn = DrawCard(deck, any.Size());
    // Each level has a deck of its own: the third of "free" draws its cards from "free/2".
    const Json results = ResultsOf(any[drawn], deck + '/' + std::to_string(drawn));
    _drawn.Set(deck, drawn);  // what comes before it may be of this deck, too
    return results;
  }
  const Json results = deal["run"].IsNone() ? Json::Array({deal.Copy()}) : DrawRun(deal["run"]);
  // A deal that is a single result has these beside the result's own members.
  for (const char* own : {"name", "weight", "killed"}) results[0].RemoveMember(own);
  const Json announced = results[0]["announced"];
  if (announced.IsNone()) return results;
  results[0].RemoveMember("announced");
  // This may itself be an announced deal, and then brings yet another before it.
  Json before = Deal();
  while (!before[before.Size() - 1]["free_modes"].IsNone()) before = Deal();  // he has yet to choose
  before[before.Size() - 1]["game"].Set("next", announced);
  AppendAll(before, results);
  return before;
}

// Replaces each result that names a pool with a spin from it, and keeps the fixed ones. Wins of
// both count for `hasWon`, but only in free games.
Json Dealer::DrawRun(const Json& run) {
  const Json results = run.Copy();
  bool hasWon = false;  // in its free games
  for (size_t i = 0; i < results.Size(); ++i) {
    const std::string pool = results[i]["of"].Text();
    const bool isFree = FromJson<int>(results[i]["game"]["free_played"]) > 0;
    if (pool.empty()) {
      hasWon = hasWon || (isFree && results[i]["win"].Real() > 0);
      continue;
    }
    const Json spins = _file["spins"][pool];
    Json spin = spins[DrawCard("of " + pool, spins.Size())];
    // Free games never end with nothing.
    const bool mustWin = isFree && !hasWon && i + 1 == results.Size();
    // The tries are limited, since a pool may have no spin that wins: with 20 spins it is drawn
    // again up to 200 times, and then the last one stays.
    for (size_t more = 10 * spins.Size(); mustWin && more > 0 && spin["win"].Real() <= 0; --more)
      spin = spins[DrawCard("of " + pool, spins.Size())];
    hasWon = hasWon || (isFree && spin["win"].Real() > 0);
    // The run's "game" replaces that of the spin, while its events follow the spin's. Without the
    // copy, they would pile up in the file's spin with each draw.
    const Json result = spin.Copy();
    result.Set("game", results[i]["game"]);
    for (const Json& event : results[i]["events"]) result["events"].Append(event);
    if (const Json table = results[i]["free_modes"]; !table.IsNone()) result.Set("free_modes", table);
    results.Set(i, result);
  }
  return results;
}

Dealer::FreeGames Dealer::Choose(const Json& table, const std::string& mode) {
  const Json deals = (table.IsObject() ? table : _file["free_modes"][table.Text()])[mode];
  if (deals.IsNone()) return {};
  const size_t drawn = DrawByWeight(_random, deals);
  const std::string deck = table.IsObject() ? "" : table.Text();
  return {deals[drawn]["game"].Copy(), ResultsOf(deals[drawn], fmt::format("{}/{}/{}", deck, mode, drawn))};
}

size_t Dealer::DrawCard(const std::string& deck, size_t count) {
  if (count == 0) throw std::runtime_error("there are no results to deal from: " + deck);
  // A single card has to repeat, so only with two or more is the last one drawn again.
  size_t drawn = _random() % count;
  while (count > 1 && _drawn[deck] == drawn) drawn = _random() % count;
  _drawn.Set(deck, drawn);
  return drawn;
}

size_t DrawByWeight(std::mt19937_64& random, const Json& deals) {
  std::vector<double> weights;
  for (const Json& deal : deals) weights.push_back(deal["weight"].IsNone() ? 1 : deal["weight"].Real());
  // An empty distribution would give 0, the index of a deal that isn't there.
  if (weights.empty()) throw std::runtime_error("there are no results to deal from");
  // Weights of 3, 1 and none make chances of 3/5, 1/5 and 1/5.
  return std::discrete_distribution<size_t>(weights.begin(), weights.end())(random);
}

Json NamedDeals(Casino& casino, const std::string& game) { return casino.Kept("named_deals")[game]; }

Json NameDeals(Casino& casino, const Call& script) {
  casino.Kept("named_deals").Set(script.Field("game"), script.fields["first"].Copy());
  return Json::Object();
}

}  // namespace tidewheel::server
