#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/json/json.h"
#include "engine/platform/folder.h"
#include "engine/task/task.h"

namespace tidewheel {

class Workers;

// Small values that stay from run to run, each under a key. A value of another kind than asked for counts as
// absent.
class Preferences : public Scoped {
 public:
  // In memory only, for tests.
  Preferences();
  // In this folder. A damaged file is kept aside, and everything starts empty.
  explicit Preferences(Folder folder);
  ~Preferences() override;

  int64_t GetInteger(std::string_view key, int64_t otherwise = 0) const;
  float GetFloat(std::string_view key, float otherwise = 0) const;
  std::string GetText(std::string_view key, std::string otherwise = {}) const;
  bool Has(std::string_view key) const { return _values.contains(key); }

  // Changes reach the disk within a second, without holding up a frame.
  void SetInteger(std::string_view key, int64_t value) { Set(key, value); }
  void SetFloat(std::string_view key, float value) { Set(key, value); }
  void SetText(std::string_view key, std::string_view value) { Set(key, value); }
  void Delete(std::string_view key);

  // Every change so far is on the disk when this returns; false, and a log line, when that can't be.
  bool Save();
  // The same without holding up a frame: it ends when they are there. Those that are asked for later are
  // written later.
  Task<bool> SaveAsync();
  // How many writes haven't ended: one that is under way, and those that wait for it.
  size_t Backlog() const;

 private:
  // None when there is no such value, or it is of another kind.
  const Json* Find(std::string_view key, JsonKind kind) const;
  void Set(std::string_view key, Json value);
  void Change();
  Task<> SaveSoonAsync();
  Workers& Writer();
  std::string Write() const;

  std::optional<Folder> _folder;
  std::map<std::string, Json, std::less<>> _values;
  int64_t _changes = 0, _saved = 0;  // how many there were, and how many of them are on the disk
  bool _savesSoon = false;
  std::unique_ptr<Workers> _writer;
};

}  // namespace tidewheel
