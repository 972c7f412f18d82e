#pragma once

#include <string>

#include "engine/json/json.h"

namespace tidewheel::net {

// Where the game reports what happens to its players.
class IAnalytics {
 public:
  virtual ~IAnalytics() = default;
  virtual void CustomEvent(const std::string& name, const Json& data = {}) = 0;
};

}  // namespace tidewheel::net
