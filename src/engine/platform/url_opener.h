#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/task/scope.h"

namespace tidewheel {

// Hands an address to the program that the device has for it: a web page, "mailto:…", a store.
class IUrlOpener {
 public:
  virtual ~IUrlOpener() = default;
  virtual void Open(const std::string& url) = 0;
};

class UrlOpener : public IUrlOpener, public Scoped {
 public:
  // Addresses come from outside: what would open a file, or run one, is refused.
  void Open(const std::string& url) override;
  static bool Takes(std::string_view url);
};

// For tests and the driver.
class SimulatedUrlOpener : public IUrlOpener, public Scoped {
 public:
  void Open(const std::string& url) override { opened.push_back(url); }
  std::vector<std::string> opened;
};

}  // namespace tidewheel
