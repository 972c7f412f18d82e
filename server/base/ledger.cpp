/*
 * Keeps JSON parts by owner and name, and timers, in one SQLite file. Part reads a record once and
 * holds it in `_opened`, where callers change it in place; the changed ones are written at Commit,
 * or earlier when a query or an attempt needs them in the file. The first write begins a
 * transaction, which Commit or RollBack ends, and an attempt is a savepoint inside it. All three
 * drop opened values when they go back or finish, so a value held from before is no longer
 * written.
 */
#include "server/base/ledger.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <limits>

#include "engine/base/log.h"

namespace tidewheel::server {
namespace {

constexpr const char *ledgerFile = "server.db", *emptyPart = "{}";

}  // namespace

Ledger::Ledger(const Folder& folder) : _file(folder.PathOf(ledgerFile)) {
  std::filesystem::create_directories(std::filesystem::path(_file).parent_path());
  try {
    Open();
  } catch (const Database::Damaged& damage) {
    LogError("Server", "{}. It is kept aside as {}.damaged, and all begins anew", damage.what(), ledgerFile);
    // Closes the file before it is renamed.
    _database.reset();
    // The "-wal" can hold commits that the main file hasn't got yet, so the two have to stay
    // together.
    for (const char* end : {"", "-wal"}) {
      const std::string name = ledgerFile + std::string(end);
      if (folder.Has(name)) folder.Rename(name, name + ".damaged");
    }
    Open();
  }
}

void Ledger::Open() {
  _database = std::make_unique<Database>(_file);
  Writing().Run(
      "CREATE TABLE IF NOT EXISTS parts (owner INTEGER, name TEXT, value TEXT, UNIQUE (owner, name))");
  Writing().Run(
      "CREATE TABLE IF NOT EXISTS timers (player INTEGER, work TEXT, about TEXT, due REAL, seconds REAL, "
      "UNIQUE (player, work, about))");
  Writing().Run("CREATE INDEX IF NOT EXISTS timers_by_due ON timers (due)");
  // Gives "ok" or the first fault found. It runs before the commit, so a damaged file goes to the
  // constructor's handler without new tables being committed to it.
  const Json verdict = _database->Run("PRAGMA quick_check(1)")[0][0];
  if (verdict != "ok") throw Database::Damaged(_file + ": " + verdict.Text());
  Commit();
}

Database& Ledger::Writing() {
  // Begun only at the first write, so a call that just reads leaves nothing to commit.
  if (!_database->IsInTransaction()) _database->Run("BEGIN");
  return *_database;
}

Json Ledger::Part(PlayerId owner, std::string_view name) {
  const Key key(owner, name);
  // All who ask for a part get the same value; reading the file again would miss changes not yet
  // written.
  if (auto found = _opened.find(key); found != _opened.end()) return found->second.value;
  const Json rows = _database->Run("SELECT value FROM parts WHERE owner = ? AND name = ?", {owner, name});
  std::string written = rows.Size() ? rows[0][0].Text() : emptyPart;
  const Json value = Read(owner, name, written);
  _opened[key] = {value, std::move(written)};
  return value;
}

Json Ledger::Read(PlayerId owner, std::string_view name, const std::string& written) const {
  try {
    return Json::Parse(written);
  } catch (const JsonError& error) {  // whoever calls has sent nothing wrong
    throw std::runtime_error(fmt::format(
        "{}: the record \"{}\" of {} is damaged. Put a copy from before in place of this file, or "
        "remove it to begin anew. {}",
        _file, name, owner == nobody ? "all" : fmt::format("player {}", owner), error.what()));
  }
}

std::vector<std::string> Ledger::Names(PlayerId owner, std::string_view beginning) {
  // The query below sees only the file, so opened parts that match are written first. The keys are
  // sorted by owner and then name, so the matches stand side by side.
  for (auto part = _opened.lower_bound({owner, std::string(beginning)});
       part != _opened.end() && part->first.first == owner && part->first.second.starts_with(beginning);
       ++part) {
    WritePart(*part);
  }
  std::vector<std::string> names;
  // char(1114111) is the highest code point, so "clubs/" finds all from "clubs/" up to it, and
  // "clubs/7" comes back as "7".
  for (Json row : _database->Run("SELECT name FROM parts WHERE owner = ?1 AND name >= ?2 AND "
                                 "name < ?2 || char(1114111) ORDER BY name",
                                 {owner, beginning})) {
    names.push_back(row[0].Text().substr(beginning.size()));
  }
  return names;
}

void Ledger::Forget(PlayerId owner, std::string_view name) {
  // Dropped as well as deleted, or a changed value would be written again at the commit.
  _opened.erase({owner, std::string(name)});
  Writing().Run("DELETE FROM parts WHERE owner = ? AND name = ?", {owner, name});
}

void Ledger::WriteParts() {
  for (auto& part : _opened) WritePart(part);
}

void Ledger::WritePart(std::pair<const Key, Opened>& opened) {
  auto& [key, part] = opened;
  std::string text = part.value.Write();
  // `written` is what the file holds now. An unchanged part costs no write, and one that has
  // become empty loses its row, so Names doesn't give it.
  if (text == part.written) return;
  if (text == emptyPart) {
    Writing().Run("DELETE FROM parts WHERE owner = ? AND name = ?", {key.first, key.second});
  } else {
    Writing().Run("INSERT INTO parts VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value",
                  {key.first, key.second, text});
  }
  part.written = std::move(text);
}

void Ledger::SetTimer(const Timer& timer, double now, double seconds) {
  // `about` is wrapped in an array so that having none can be written too; DueTimer takes it out
  // with [0]. RemoveTimer has to wrap it the same way to find the row.
  Writing().Run("REPLACE INTO timers VALUES (?, ?, ?, ?, ?)",
                {timer.player, timer.work, Json::Array({timer.about}).Write(), now + seconds, seconds});
  _quietUntil = std::min(_quietUntil, now + seconds);
}

void Ledger::RemoveTimer(const Timer& timer) {
  Writing().Run("DELETE FROM timers WHERE player = ? AND work = ? AND about = ?",
                {timer.player, timer.work, Json::Array({timer.about}).Write()});
}

std::optional<Ledger::Timer> Ledger::DueTimer(double now) {
  // No timer is expected before `_quietUntil`, which spares a query each time this is asked. With
  // no timers it becomes infinity, until SetTimer lowers it.
  if (now < _quietUntil) return {};
  const Json first =
      _database->Run("SELECT due, player, work, about FROM timers ORDER BY due, rowid LIMIT 1")[0];
  _quietUntil = first.IsNone() ? std::numeric_limits<double>::infinity() : first[0].Real();
  if (now < _quietUntil) return {};
  // The row stays, so the same timer is given again until it is removed or set anew.
  return Timer{first[1].Integer(), first[2].Text(), Json::Parse(first[3].Text())[0]};
}

void Ledger::LimitTimers(double now) {
  // No timer may wait longer than it was set for, even if the clock went back. At 1000, one of 60
  // seconds that is due at 5000 moves to 1060; one due at 1030 stays.
  _database->Run("UPDATE timers SET due = ?1 + seconds WHERE due > ?1 + seconds", {now});
  _quietUntil = 0;
}

void Ledger::Commit() {
  // Has to come first, as it may itself begin the transaction.
  WriteParts();
  if (_database->IsInTransaction()) _database->Run("COMMIT");
  _opened.clear();
}

void Ledger::RollBack() {
  _opened.clear();
  if (_database->IsInTransaction()) _database->Run("ROLLBACK");
}

void Ledger::BeginAttempt() {
  // Changes from before the attempt are written ahead of the savepoint, so taking the attempt back
  // leaves them. Writing also makes sure of a BEGIN: a savepoint outside a transaction would
  // commit when released.
  WriteParts();
  Writing().Run("SAVEPOINT attempt");
}

void Ledger::EndAttempt(bool isTakenBack) {
  if (isTakenBack) {
    _opened.clear();
    _database->Run("ROLLBACK TO attempt");
  } else {
    WriteParts();
  }
  // Needed both ways, because ROLLBACK TO leaves the savepoint standing.
  _database->Run("RELEASE attempt");
}

}  // namespace tidewheel::server
