#pragma once

#include <tuple>

#include "engine/stream/subject.h"

namespace tidewheel {

// A subject whose subscribers take several arguments, or none.
template <class... Args>
class Event : public Subject<std::tuple<Args...>> {
 public:
  void Raise(Args... args) { this->Send({std::forward<Args>(args)...}); }
};

}  // namespace tidewheel
