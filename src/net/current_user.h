#pragma once

#include <cstdint>
#include <string>

namespace tidewheel::net {

// The player who is signed in.
class ICurrentUser {
 public:
  virtual ~ICurrentUser() = default;
  virtual int64_t UserId() const = 0;
  virtual std::string UuId() const = 0;
};

}  // namespace tidewheel::net
