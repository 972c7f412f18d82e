#pragma once

#include <functional>

#include "net/game_remote_api_other.h"

namespace tidewheel::slots {

// The prices of an offer: asks the server for them until it answers, from when `ready` has ended.
Task<std::vector<net::CostInfo>> QueryCost(Task<> ready,
                                           std::function<Task<net::IGameRemoteApiOther::Prices>()> ask);

}  // namespace tidewheel::slots
