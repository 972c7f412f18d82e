#pragma once

#include <functional>
#include <vector>

#include "net/game_remote_api_other.h"

namespace tidewheel::slots {

// Asks the server for the prices of an offer until it answers.
class CostQuery : public Scoped {
 public:
  using Ask = std::function<Task<net::IGameRemoteApiOther::Prices>()>;
  // Begins when `ready` has ended. One that still runs is cancelled.
  void Start(Task<> ready, Ask ask);
  void Cancel() { _answer.Cancel(); }

  // Of the latest query; cancelled with it.
  Task<std::vector<net::CostInfo>> Answer() const { return _answer; }

 private:
  Task<std::vector<net::CostInfo>> AskAsync(Task<> ready, Ask ask);

  Task<std::vector<net::CostInfo>> _answer;
};

}  // namespace tidewheel::slots
