#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/platform/folder.h"
#include "server/base/call.h"
#include "server/base/database.h"

namespace tidewheel::server {

// What the server keeps from run to run: JSON objects by owner and name, and the work that is set for later.
class Ledger {
 public:
  // When its file in this folder is damaged, that is laid aside, and all begins anew.
  explicit Ledger(const Folder& folder);

  // The same object each time, until Commit or RollBack.
  Json Part(PlayerId owner, std::string_view name);
  std::vector<std::string> Names(PlayerId owner, std::string_view beginning);
  void Forget(PlayerId owner, std::string_view name);

  struct Timer {
    PlayerId player = nobody;
    std::string work;
    Json about;
  };
  void SetTimer(const Timer& timer, double now, double seconds);
  void RemoveTimer(const Timer& timer);
  // The one that has been due for longest. It stays until it is removed.
  std::optional<Timer> DueTimer(double now);
  // The clock may have been set back: no timer waits longer than it was set for.
  void LimitTimers(double now);

  // Writes down what has changed since the last of these two, or takes it back.
  void Commit();
  void RollBack();
  // What changes from Begin on can be taken back by itself. Parts have to be asked for anew then.
  void BeginAttempt();
  void EndAttempt(bool isTakenBack);

 private:
  using Key = std::pair<PlayerId, std::string>;
  struct Opened {
    Json value;
    std::string written;
  };
  void Open();
  Json Read(PlayerId owner, std::string_view name, const std::string& written) const;
  void WriteParts();
  void WritePart(std::pair<const Key, Opened>& opened);
  Database& Writing();

  const std::string _file;
  std::unique_ptr<Database> _database;
  std::map<Key, Opened> _opened;
  double _quietUntil = 0;  // no timer is due before
};

}  // namespace tidewheel::server
