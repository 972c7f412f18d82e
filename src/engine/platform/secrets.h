#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/folder.h"
#include "engine/task/scope.h"

namespace tidewheel {

// Tokens and passwords, each under a key, apart from all other data.
class Secrets : public Scoped {
 public:
  // Where they are kept. The desktop's keyring is used where there is one that works, otherwise the file;
  // what was set while the player kept the keyring locked comes in when it is open again.
  enum class Place { File, Keyring };

  Secrets() = default;  // in memory only, for tests
  // The file lies in this folder, and only its owner can read it.
  Secrets(Folder folder, Place place);

  std::string Get(std::string_view key) const;  // empty where there is none
  // Kept when it returns; false, and a log line, when that can't be.
  bool Set(std::string_view key, std::string value);
  bool Delete(std::string_view key);
  // Whether there may be some that aren't known now.
  bool IsLocked() const { return _place == Place::Keyring && !_isOpen; }

 private:
  bool OpenKeyring();
  bool Save();
  void Keep();

  std::optional<Folder> _folder;
  Place _place = Place::File;
  bool _isOpen = false;                                     // the keyring: all that it holds is known
  std::map<std::string, std::string, std::less<>> _values;  // while it isn't, what was deleted is empty
};

}  // namespace tidewheel
