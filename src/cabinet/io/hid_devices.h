#pragma once

#include "cabinet/control/bytes.h"
#include "cabinet/io/descriptor.h"

namespace tidewheel::cabinet {

struct HidReports {
  size_t outputLength = 0;   // with the byte for the report id, which each write begins with
  bool areNumbered = false;  // only then does what is read begin with one
};

// What a report descriptor says. Throws when it is cut short or has no output report.
HidReports ReadHidReports(std::span<const uint8_t> descriptor);

// An open device: each read and each write is one report, and neither blocks.
struct HidDevice {
  Descriptor descriptor;
  HidReports reports;
};

class IHidDevices {
 public:
  virtual ~IHidDevices() = default;
  // Of the first that is plugged in; empty when there is none.
  virtual std::string FindDevicePath(int vendor, int product) = 0;
  virtual HidDevice OpenDevice(const std::string& path) = 0;
};

// Those of this machine, as the kernel's hidraw has them.
class KernelHidDevices : public IHidDevices {
 public:
  explicit KernelHidDevices(std::string root = "") : _root(std::move(root)) {}

  std::string FindDevicePath(int vendor, int product) override;
  HidDevice OpenDevice(const std::string& path) override;

 private:
  std::string _root;  // where "/sys" and "/dev" are
};

}  // namespace tidewheel::cabinet
