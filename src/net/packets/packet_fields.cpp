#include "net/packets/packet_fields.h"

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

void WriteCharacter(std::string& to, char32_t character) {
  if (character > 0xffff || (character >= 0xd800 && character <= 0xdfff))
    throw PacketError("a character doesn't fit");
  const int following = character < 0x80 ? 0 : character < 0x800 ? 1 : 2;
  constexpr char32_t marks[] = {0, 0xc0, 0xe0};
  to += static_cast<char>(marks[following] | character >> 6 * following);
  for (int left = following - 1; left >= 0; --left)
    to += static_cast<char>(0x80 | (character >> 6 * left & 0x3f));
}

char16_t TakeCharacter(std::string_view& from) {
  const auto first = static_cast<uint8_t>(TakeBytes(from, 1)[0]);
  const int size = std::countl_one(first);
  if (size == 0) return first;
  if (size != 2 && size != 3) throw PacketError("a character is broken");
  int character = first & 0x7f >> size;
  for (char next : TakeBytes(from, static_cast<size_t>(size - 1))) {
    if ((next & 0xc0) != 0x80) throw PacketError("a character is broken");
    character = character << 6 | (next & 0x3f);
  }
  return static_cast<char16_t>(character);
}

}  // namespace tidewheel::net
