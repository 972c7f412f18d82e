#pragma once

#include <memory>

#include "engine/task/task.h"

namespace tidewheel {

// What has kept content from coming: the network, this device (as a rule it is full), or a server that hasn't
// got it.
enum class ContentProblem { None, Network, Device, Server };

// Content on its way here. It comes also when nobody keeps this, or awaits it.
class ContentDownload {
 public:
  struct Bytes {
    int64_t all = 0, received = 0;
    ContentProblem problem = ContentProblem::None;
  };
  ContentDownload(std::shared_ptr<const Bytes> bytes, Task<bool> end)
      : _bytes(std::move(bytes)), _end(std::move(end)) {}

  int64_t Size() const { return _bytes->all; }
  // From 0 to 1.
  float Progress() const {
    return _bytes->all ? static_cast<float>(double(_bytes->received) / double(_bytes->all)) : 1;
  }
  // Ends with whether all of it is here. What did come stays, and is not downloaded again.
  const Task<bool>& End() const { return _end; }
  // Why it isn't, once that is so.
  ContentProblem Problem() const { return _bytes->problem; }

 private:
  std::shared_ptr<const Bytes> _bytes;
  Task<bool> _end;
};

}  // namespace tidewheel
