#pragma once

#include <optional>
#include <string_view>
#include <type_traits>

namespace tidewheel {

// Whether a value that is set anew counts as no change: numbers, texts and records by their ==, references
// and shared objects by identity. A list is never the same as the one before, nor is anything without an ==.
template <class T>
bool IsSame(const T& a, const T& b) {
  constexpr bool isText = std::is_convertible_v<const T&, std::string_view>;
  if constexpr (requires { a.IsSame(b); }) {
    return a.IsSame(b);
  } else if constexpr (requires { typename T::allocator_type; } && !isText) {
    return false;
  } else if constexpr (requires { a == b; }) {
    return a == b;
  } else {
    return false;
  }
}
template <class T>
bool IsSame(const std::optional<T>& a, const std::optional<T>& b) {
  return a.has_value() == b.has_value() && (!a || IsSame(*a, *b));
}

}  // namespace tidewheel
