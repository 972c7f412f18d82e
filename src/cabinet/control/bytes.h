#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace tidewheel::cabinet {

using Bytes = std::vector<uint8_t>;

// Each byte with a space behind it: "2 1 ff ", or with two digits at least, "02 01 ff ".
std::string ByteArrayToString(std::span<const uint8_t> bytes, int digits = 1);

// The lowest byte first; zeros where the number has no more.
Bytes ToLittleEndian(uint64_t number, size_t length);
uint64_t FromLittleEndian(std::span<const uint8_t> bytes);

}  // namespace tidewheel::cabinet
