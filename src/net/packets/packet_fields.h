#pragma once

#include <bit>
#include <boost/describe/class.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

// The values in packets: numbers and booleans as they lie in memory, texts behind their length, lists
// (std::vector) behind their count, and described records field by field.
namespace tidewheel::net {

// A value that can't be read, or doesn't fit into a packet.
class PacketError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

static_assert(std::endian::native == std::endian::little, "numbers in packets begin with the lowest byte");

// Takes this many from the front.
std::string_view TakeBytes(std::string_view& from, size_t count);

void WriteText(std::string& to, std::string_view text);
std::string_view TakeText(std::string_view& from);

// As UTF-8, in one to three bytes. Half of a pair is no character.
void WriteCharacter(std::string& to, char32_t character);
char16_t TakeCharacter(std::string_view& from);

template <class T>
concept WideCharacter =
    std::is_same_v<T, char16_t> || std::is_same_v<T, char32_t> || std::is_same_v<T, wchar_t>;

template <class T>
using PacketFields = boost::describe::describe_members<T, boost::describe::mod_public>;

template <class T>
void WriteField(std::string& to, const T& value) {
  if constexpr (WideCharacter<T>) {
    WriteCharacter(to, static_cast<char32_t>(value));
  } else if constexpr (std::is_arithmetic_v<T>) {
    to.append(reinterpret_cast<const char*>(&value), sizeof value);
  } else if constexpr (std::is_same_v<T, std::string>) {
    WriteText(to, value);
  } else if constexpr (requires { typename T::value_type; }) {
    if (value.size() > UINT16_MAX) throw PacketError("a list is too long");
    WriteField(to, static_cast<uint16_t>(value.size()));
    for (const auto& element : value) WriteField(to, element);
  } else {
    boost::mp11::mp_for_each<PacketFields<T>>([&](auto field) { WriteField(to, value.*field.pointer); });
  }
}

// Takes it from the front.
template <class T>
void ReadField(std::string_view& from, T& into) {
  if constexpr (std::is_same_v<T, bool>) {
    into = TakeBytes(from, 1)[0] != 0;
  } else if constexpr (WideCharacter<T>) {
    into = TakeCharacter(from);
  } else if constexpr (std::is_arithmetic_v<T>) {
    std::memcpy(&into, TakeBytes(from, sizeof into).data(), sizeof into);
  } else if constexpr (std::is_same_v<T, std::string>) {
    into = TakeText(from);
  } else if constexpr (requires { typename T::value_type; }) {
    uint16_t count = 0;
    ReadField(from, count);
    for (; count > 0; --count) ReadField(from, into.emplace_back());
  } else {
    boost::mp11::mp_for_each<PacketFields<T>>([&](auto field) { ReadField(from, into.*field.pointer); });
  }
}

}  // namespace tidewheel::net
