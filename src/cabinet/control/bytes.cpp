#include "cabinet/control/bytes.h"

#include <fmt/core.h>

namespace tidewheel::cabinet {

// The width is a minimum: 255 stays "ff" even with one digit.
std::string ByteArrayToString(std::span<const uint8_t> bytes, int digits) {
  std::string text;
  for (uint8_t byte : bytes) text += fmt::format("{:0{}x} ", byte, digits);
  return text;
}

Bytes ToLittleEndian(uint64_t number, size_t length) {
  Bytes bytes;
  // A number too long for the length loses its high bytes: 258 in one byte gives 2.
  for (; bytes.size() < length; number >>= 8) bytes.push_back(static_cast<uint8_t>(number));
  return bytes;
}

uint64_t FromLittleEndian(std::span<const uint8_t> bytes) {
  uint64_t number = 0;
  // Starts at the highest byte, so 02 01 becomes 1, then 1 * 256 + 2 = 258.
  for (size_t i = bytes.size(); i-- > 0;) number = number << 8 | bytes[i];
  return number;
}

}  // namespace tidewheel::cabinet
