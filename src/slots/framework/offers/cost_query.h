#pragma once

#include <functional>

#include "net/session/game_remote_api_other.h"

namespace tidewheel::slots {

// The ways to pay for an offer; one of them is enough.
using PriceList = std::vector<net::CostInfo>;

// The prices of an offer: asks the server for them until it answers, from when `ready` has ended.
Task<PriceList> QueryCost(Task<> ready, std::function<Task<net::IGameRemoteApiOther::Prices>()> ask);

}  // namespace tidewheel::slots
