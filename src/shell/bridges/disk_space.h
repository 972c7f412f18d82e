#pragma once

#include <boost/describe/class.hpp>

#include "engine/platform/folder.h"
#include "engine/task/scope.h"

namespace tidewheel::shell {

class IDiskSpace {
 public:
  virtual ~IDiskSpace() = default;
  virtual int64_t FreeMegabytes() const = 0;
};

// Has as much room as it was told, and what has been removed from the cache since.
class SimulatedDisk : public IDiskSpace, public Scoped {
 public:
  struct Manner {
    int64_t freeMegabytes = 8192;
    BOOST_DESCRIBE_CLASS(Manner, (), (freeMegabytes), (), ())
  };
  explicit SimulatedDisk(const AppFolders& folders) : _cache(folders.cache) {}

  void Set(Manner manner) { _room = manner.freeMegabytes * megabyte + _cache.Size(); }
  int64_t FreeMegabytes() const override {
    return _room ? (*_room - _cache.Size()) / megabyte : Manner().freeMegabytes;
  }

 private:
  static constexpr int64_t megabyte = 1 << 20;
  Folder _cache;
  std::optional<int64_t> _room;  // bytes, with an empty cache
};

}  // namespace tidewheel::shell
