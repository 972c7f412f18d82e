#pragma once

#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/task/scope.h"

namespace tidewheel::shell {

// Where the player hands a file to another app.
class IShareSheet {
 public:
  virtual ~IShareSheet() = default;
  // Throws a std::runtime_error when it can't be opened.
  virtual void Share(const std::string& path) = 0;
};

// For machines that have none, and for tests.
class SimulatedShareSheet : public IShareSheet, public Scoped {
 public:
  void Share(const std::string& path) override {
    LogWarning("ShareSheet", "shared!");
    shared.push_back(path);
  }
  std::vector<std::string> shared;
};

}  // namespace tidewheel::shell
