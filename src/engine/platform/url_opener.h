#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/task/scope.h"

namespace tidewheel {

// Hands the address of a web page, or a "mailto:…", to the program that the device has for it.
class IUrlOpener {
 public:
  virtual ~IUrlOpener() = default;
  // Whether something has opened it.
  virtual bool Open(const std::string& url) = 0;
};

class UrlOpener : public IUrlOpener, public Scoped {
 public:
  // Addresses come from outside: any other kind could open a file or start a program, and is refused.
  bool Open(const std::string& url) override;
  static bool Takes(std::string_view url);
};

// For tests and the driver.
class SimulatedUrlOpener : public IUrlOpener, public Scoped {
 public:
  bool Open(const std::string& url) override;
  std::vector<std::string> opened;
};

}  // namespace tidewheel
