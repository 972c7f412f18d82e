#include "cabinet/io/hid_devices.h"

#include <fcntl.h>
#include <fmt/core.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "engine/platform/folder.h"

namespace tidewheel::cabinet {
namespace {

constexpr const char* hidrawClass = "/sys/class/hidraw";

// The first byte of a descriptor's item, without the two bits for its length.
enum HidItem {
  output = 0x90,
  reportSize = 0x74,
  reportId = 0x84,
  reportCount = 0x94,
  push = 0xA4,
  pop = 0xB4
};
constexpr uint8_t longItem = 0xFE;

}  // namespace

HidReports ReadHidReports(std::span<const uint8_t> descriptor) {
  struct Globals {
    uint64_t size = 0, count = 0, id = 0;
  };
  std::vector<Globals> stack(1);
  std::map<uint64_t, uint64_t> bitsById;
  HidReports reports;
  while (!descriptor.empty()) {
    const uint8_t item = descriptor[0];
    size_t length = (item & 3) == 3 ? 4 : item & 3;
    if (item == longItem && descriptor.size() > 1) length += descriptor[1];
    if (length >= descriptor.size()) throw std::runtime_error("the report descriptor is cut short");
    const uint64_t value = FromLittleEndian(descriptor.subspan(1, length));
    descriptor = descriptor.subspan(1 + length);

    Globals& now = stack.back();
    switch (item & ~3) {
      case reportSize:
        now.size = value;
        break;
      case reportCount:
        now.count = value;
        break;
      case reportId:
        now.id = value;
        reports.areNumbered = true;
        break;
      case output:
        reports.outputLength =
            std::max(reports.outputLength, 1 + ((bitsById[now.id] += now.size * now.count) + 7) / 8);
        break;
      case push:
        stack.push_back(Globals(now));
        break;
      case pop:
        if (stack.size() > 1) stack.pop_back();
        break;
    }
  }
  constexpr size_t longest = 16384;  // that the kernel takes
  if (reports.outputLength < 2 || reports.outputLength > longest)
    throw std::runtime_error("the report descriptor tells no usable length of output reports");
  return reports;
}

std::string KernelHidDevices::FindDevicePath(int vendor, int product) {
  const std::string ids = fmt::format(":{:08X}:{:08X}\n", vendor, product);
  std::set<std::string> names;
  std::error_code noneAtAll;
  for (auto& entry : std::filesystem::directory_iterator(_root + hidrawClass, noneAtAll))
    names.insert(entry.path().filename());
  for (const std::string& name : names) {
    try {
      std::string facts = Folder(_root + hidrawClass).Read(name + "/device/uevent").value_or("");
      if (facts.find(ids) != facts.npos) return _root + "/dev/" + name;
    } catch (const std::exception&) {  // it is being pulled out
    }
  }
  return {};
}

HidDevice KernelHidDevices::OpenDevice(const std::string& path) {
  Descriptor device(open(path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC), "can't open " + path);
  std::string name = std::filesystem::path(path).filename();
  std::string descriptor = Folder(_root + hidrawClass).Read(name + "/device/report_descriptor").value_or("");
  return {std::move(device), ReadHidReports(Bytes(descriptor.begin(), descriptor.end()))};
}

}  // namespace tidewheel::cabinet
