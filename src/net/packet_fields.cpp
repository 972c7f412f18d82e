#include "net/packet_fields.h"

namespace tidewheel::net {
namespace {

// A length has seven bits a byte, the lowest first; all bytes but the last have this one set.
constexpr uint8_t more = 0x80;

}  // namespace

std::string_view TakeBytes(std::string_view& from, size_t count) {
  if (count > from.size()) throw PacketError("it ends within a value");
  std::string_view bytes = from.substr(0, count);
  from.remove_prefix(count);
  return bytes;
}

void WriteText(std::string& to, std::string_view text) {
  size_t length = text.size();
  for (; length >= more; length >>= 7) to += static_cast<char>(length | more);
  to += static_cast<char>(length);
  to += text;
}

std::string_view TakeText(std::string_view& from) {
  size_t length = 0;
  for (int shift = 0; shift < 35; shift += 7) {
    const auto byte = static_cast<uint8_t>(TakeBytes(from, 1)[0]);
    length |= size_t{byte} % more << shift;
    if (byte < more) return TakeBytes(from, length);
  }
  throw PacketError("a text has an impossible length");
}

}  // namespace tidewheel::net
