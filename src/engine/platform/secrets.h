#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/folder.h"
#include "engine/platform/keyring.h"
#include "engine/task/workers.h"

namespace tidewheel {

// Tokens and passwords, each under a key, apart from all other data.
//
// A keyring holds them where there is one that works, otherwise a file; what was set while the player kept
// the keyring locked comes in when it is open again.
class Secrets : public Scoped {
 public:
  Secrets() = default;  // in memory only, for tests
  // The file lies in this folder, and only its owner can read it.
  explicit Secrets(Folder folder, std::unique_ptr<IKeyring> keyring = nullptr);
  ~Secrets() override;  // when all is kept

  // To be awaited before the first look: ends when the keyring has told what it holds, or hasn't.
  Task<> OpenAsync();
  std::string Get(std::string_view key) const;  // empty where there is none
  // Both count at once. They end when that is kept; false, and a log line, when it can't be.
  Task<bool> SetAsync(std::string_view key, std::string value);
  Task<bool> DeleteAsync(std::string_view key);
  // Whether there may be some that aren't known now.
  bool IsLocked() const { return _keyring && !_isOpen; }

 private:
  Task<bool> SaveAsync();
  // Into the keyring, if it can be opened.
  Task<> MoveAsync();
  std::string Write() const;

  std::optional<Folder> _folder;
  std::unique_ptr<IKeyring> _keyring;                       // the worker's
  bool _isOpen = false;                                     // the keyring: all that it holds is known
  std::map<std::string, std::string, std::less<>> _values;  // while it isn't, what was deleted is empty
  Workers _worker{"Secrets"};
};

}  // namespace tidewheel
