#pragma once

#include <string>
#include <string_view>

namespace tidewheel {

// A file that is written beside its place and takes it only when it is whole: whatever ends the program, or
// the power, leaves the old file or the new one. Only its owner can read it. Missing folders are made.
//
// For any thread. Failures are std::system_error.
class AsideFile {
 public:
  explicit AsideFile(std::string path);
  AsideFile(const AsideFile&) = delete;
  ~AsideFile();  // what was not committed is gone

  void Write(std::string_view bytes);
  void Commit();

 private:
  std::string _path, _aside;
  int _file = -1;
};

}  // namespace tidewheel
