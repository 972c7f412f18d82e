#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace tidewheel {

// A file that is written beside its place and takes it only when it is whole: whatever ends the program, or
// the power, leaves the old file or the new one. Only its owner can read it. Missing folders are made.
//
// For any thread. Failures are std::system_error.
class AsideFile {
 public:
  // With `goesOn`, what has been written stays when it isn't committed, and the next such writer goes on
  // there.
  explicit AsideFile(std::string path, bool goesOn = false);
  AsideFile(const AsideFile&) = delete;
  ~AsideFile();  // otherwise that is gone

  int64_t Size() const;
  void Write(std::string_view bytes);
  void Clear();
  void Commit();

 private:
  std::string _path, _aside;
  int _file = -1;
  bool _goesOn;
};

}  // namespace tidewheel
