/*
 * Reads the machine's facts from files of Linux and from system calls. A file or entry that is
 * missing gives an empty text, for which the system and the model have a substitute, while the
 * processor stays empty or 0.
 */
#include "account/sign_in/device_facts.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

namespace tidewheel::account {
namespace {

std::string FirstLine(const char* file) {
  std::string line;
  std::getline(std::ifstream(file), line);
  return line;
}

// The value in the first line that begins so: "model name	: …", "PRETTY_NAME="…"".
std::string Value(const char* file, std::string_view name) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(name)) continue;
    // PRETTY_NAME="Arch Linux" has its value from 13 on, after = and the quote; the last character
    // that is no quote is at 22, which makes 10 characters.
    size_t begin = line.find_first_not_of("\t :=\"", name.size());
    return begin == line.npos ? "" : line.substr(begin, line.find_last_not_of('"') + 1 - begin);
  }
  return {};
}

}  // namespace

DeviceFacts DeviceFacts::Read() {
  // Zeroed, so that the names are empty texts should uname fail.
  utsname system{};
  uname(&system);
  std::string os = Value("/etc/os-release", "PRETTY_NAME"),
              model = FirstLine("/sys/class/dmi/id/product_name");
  constexpr const char* cpu = "/proc/cpuinfo";
  // With pages of 4096 bytes, 256 make a MB, so 4194304 pages are 16384 MB. A frequency of
  // "2400.000" is cut to 2400.
  return {.os = os.empty() ? std::string(system.sysname) : os,
          .model = model.empty() ? std::string(system.machine) : model,
          .cpu = Value(cpu, "model name"),
          .ram = static_cast<int>(sysconf(_SC_PHYS_PAGES) / ((1 << 20) / sysconf(_SC_PAGESIZE))),
          .cpuFrequency = std::atoi(Value(cpu, "cpu MHz").c_str())};
}

}  // namespace tidewheel::account
