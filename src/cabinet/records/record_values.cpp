#include "cabinet/records/record_values.h"

namespace tidewheel::cabinet {

Bytes ToBoardBytes(const SqlValue& value, size_t length) {
  if (auto* integer = std::get_if<int64_t>(&value)) return ToLittleEndian(*integer, length);
  if (length == sizeof(float)) return ToLittleEndian(std::bit_cast<uint32_t>(FromSql<float>(value)), length);
  return ToLittleEndian(std::bit_cast<uint64_t>(FromSql<double>(value)), length);
}

}  // namespace tidewheel::cabinet
