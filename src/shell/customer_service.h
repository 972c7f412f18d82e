#pragma once

#include <string>

namespace tidewheel::shell {

// Where players get help.
class ICustomerService {
 public:
  virtual ~ICustomerService() = default;
  // Opens the chat with the one of this user id.
  virtual void OpenChat(std::string userId) = 0;
};

}  // namespace tidewheel::shell
