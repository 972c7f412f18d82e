/*
 * Goes through the files of ready results and collects a line for whatever breaks the rules of
 * deals. FindBadDeals makes a checker for each game's file, which goes down from lists of deals to
 * runs and single results, and hands what it finds to a callback that puts the file's path before
 * it. A finding doesn't stop the walk, so one pass can report many. The games come last, to find
 * those without a source of results.
 */
#include "server/slots/check_deals.h"

#include <filesystem>
#include <functional>

#include "server/base/casino.h"
#include "server/base/premises.h"
#include "server/base/records.h"

namespace tidewheel::server {
namespace {

bool IsNumber(const Json& value) {
  return value.Kind() == JsonKind::Integer || value.Kind() == JsonKind::Real;
}

class DealsChecker {
 public:
  DealsChecker(const Json& file, std::function<void(const std::string& what)> report)
      : _file(file), _report(std::move(report)) {}

  void Check() {
    CheckDeals(_file["results"], "results");
    // Spins of a pool are checked singly, not as runs: it is the run drawing them that must end
    // the bet.
    for (auto [pool, spins] : _file["spins"].Members()) {
      for (const Json& spin : spins) CheckResult(spin, std::string(pool));
    }
    for (auto [table, choices] : _file["free_modes"].Members()) {
      for (auto [mode, deals] : choices.Members())
        CheckDeals(deals, std::string(table) + ' ' + std::string(mode));
    }
  }

 private:
  void CheckDeals(const Json& deals, const std::string& place) {
    if (deals.Size() == 0) _report(place + ": there is nothing to deal");
    for (const Json& deal : deals) {
      // An unnamed deal is reported under the name around it: a run in the "any" of "free" gives
      // "free: it never ends".
      const std::string name = deal["name"].IsNone() ? place : deal["name"].Text();
      if (!deal["any"].IsNone()) {
        CheckDeals(deal["any"], name);
      } else {
        CheckRun(deal["run"].IsNone() ? Json::Array({deal}) : deal["run"], name);
      }
    }
  }
  // The last result must end the bet or let the player choose free games, and none before it may
  // end it. For a drawn result, only the events that the run adds count here, not those of the
  // pool's spin.
  void CheckRun(const Json& run, const std::string& name) {
    for (const Json& result : run) CheckResult(result, name);
    const size_t last = run.Size() - 1;
    const auto ends = [&](size_t at) { return !FindBy(run[at]["events"], "type", "bet_finish").IsNone(); };
    if (run[last]["free_modes"].IsNone() && !ends(last)) _report(name + ": it never ends");
    for (size_t at = 0; at < last; ++at) {
      if (ends(at)) _report(name + ": it goes on after the end of the bet");
    }
  }
  void CheckResult(const Json& result, const std::string& name) {
    // A drawn result has its win and events from the pool, whose spins Check goes through by
    // themselves.
    if (const Json pool = result["of"]; !pool.IsNone()) {
      if (_file["spins"][pool.Text()].Size() == 0) _report(name + ": there are no spins " + pool.Text());
    } else {
      if (!IsNumber(result["win"])) _report(name + ": a result doesn't say what it wins");
      if (result["events"].Size() == 0) _report(name + ": a result has no events");
    }
    if (const Json bet = result["bet_standard"]; !bet.IsNone() && !(IsNumber(bet) && bet.Real() > 0))
      _report(name + ": the \"bet_standard\" must be more than 0");
    for (const Json& event : result["events"]) {
      if (event["type"].Text().empty()) _report(name + ": an event has no type");
    }
    if (const Json table = result["free_modes"];
        !table.IsNone() && _file["free_modes"][table.Text()].IsNone())
      _report(name + ": there are no free modes " + table.Text());
  }

  const Json _file;
  std::function<void(const std::string& what)> _report;
};

}  // namespace

std::vector<std::string> FindBadDeals(const std::string& content) {
  std::vector<std::string> lines;
  const Json games = ReadData(content)["games"];
  const std::filesystem::path folder = std::filesystem::path(content) / Casino::deals;
  // Without the folder no game has deals, and the last loop still reports those that need them.
  const Json all = std::filesystem::is_directory(folder) ? ReadData(folder) : Json::Object();
  for (auto [game, file] : all.Members()) {
    const std::string path = "deals/" + std::string(game) + ".json: ";
    if (games[game].IsNone()) lines.push_back(path + "there is no such game");
    DealsChecker(file, [&](const std::string& what) { lines.push_back(path + what); }).Check();
  }
  for (auto [name, game] : games.Members()) {
    const bool makesResults = !game["machine"].IsNone() || !game["playhouse"].IsNone();
    // A game with a "kind" is passed over, whatever else it lacks.
    if (game["kind"].IsNone() && !makesResults && all[name].IsNone())
      lines.push_back("games/" + std::string(name) + ".json: it has neither a machine nor deals");
  }
  return lines;
}

}  // namespace tidewheel::server
