#pragma once

#include <bit>
#include <concepts>
#include <limits>
#include <stdexcept>

#include "cabinet/records/record_file.h"

// How a record's value lies in the database and in the board's memory.
namespace tidewheel::cabinet {

template <class T>
concept RecordNumber = std::is_arithmetic_v<T> && sizeof(T) <= 8;

// What follows the name of the column.
template <class T>
constexpr const char* ColumnOf() {
  if (std::same_as<T, std::string>) return "TEXT KEY DEFAULT ''";
  if (std::floating_point<T>) return "REAL KEY DEFAULT 0.0";
  return sizeof(T) == 8 || std::same_as<T, uint32_t> ? "BIGINT KEY DEFAULT 0" : "INTEGER KEY DEFAULT 0";
}

// The database has no unsigned numbers: the upper half of those with 64 bits lies there below zero.
template <class T>
SqlValue ToSql(const T& value) {
  if constexpr (std::integral<T>) {
    return static_cast<int64_t>(value);
  } else if constexpr (std::floating_point<T>) {
    return double{value};
  } else {
    return value;
  }
}

// Throws for what T can't hold.
template <class T>
T FromSql(const SqlValue& value) {
  if constexpr (std::integral<T>) {
    auto* integer = std::get_if<int64_t>(&value);
    if (integer && (std::same_as<T, bool> || ToSql(static_cast<T>(*integer)) == value))
      return static_cast<T>(*integer);
  } else if constexpr (std::floating_point<T>) {
    if (auto* real = std::get_if<double>(&value)) return static_cast<T>(*real);
    if (value == SqlValue()) return std::numeric_limits<T>::quiet_NaN();  // as the database keeps that
  } else {
    if (auto* same = std::get_if<T>(&value)) return *same;
  }
  throw std::range_error("a record holds a value that its type can't");
}

// The lowest byte first; reals as IEEE 754 has them.
Bytes ToBoardBytes(const SqlValue& value, size_t length);

template <RecordNumber T>
T FromBoardBytes(const Bytes& bytes) {
  const uint64_t bits = FromLittleEndian(bytes);
  if constexpr (std::floating_point<T>) {
    return std::bit_cast<T>(static_cast<std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>(bits));
  } else {
    return static_cast<T>(bits);
  }
}

}  // namespace tidewheel::cabinet
