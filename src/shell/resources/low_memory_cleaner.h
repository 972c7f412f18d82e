#pragma once

#include "engine/base/log.h"
#include "engine/content/catalog.h"

namespace tidewheel::shell {

// Tells when the device is short of memory.
class IMemoryWatch {
 public:
  virtual ~IMemoryWatch() = default;
  virtual Stream<Nothing> LowMemory() const = 0;
};

// Lets content go that nobody needs, whenever that happens.
class LowMemoryCleaner : public Scoped {
 public:
  LowMemoryCleaner(IMemoryWatch* memory, Catalog& catalog) {
    if (!memory) return;
    auto clean = [&catalog] {
      LogWarning("LowMemoryCleaner", "=== low memory");
      catalog.ReleaseUnused();
    };
    memory->LowMemory().Subscribe(*this, clean).EndWith(*this);
  }
};

}  // namespace tidewheel::shell
