#pragma once

#include <unistd.h>

#include <cerrno>
#include <string>
#include <system_error>
#include <utility>

namespace tidewheel::cabinet {

// Owns something that the system has opened.
class Descriptor {
 public:
  Descriptor() = default;
  // Throws what the system has said when the number is none.
  Descriptor(int number, const std::string& what) : _number(number) {
    if (number < 0) throw std::system_error(errno, std::generic_category(), what);
  }
  Descriptor(Descriptor&& other) noexcept : _number(std::exchange(other._number, -1)) {}
  Descriptor& operator=(Descriptor other) noexcept {
    std::swap(_number, other._number);
    return *this;
  }
  ~Descriptor() {
    if (*this) close(_number);
  }

  int Number() const { return _number; }
  explicit operator bool() const { return _number >= 0; }

 private:
  int _number = -1;
};

}  // namespace tidewheel::cabinet
