/*
 * Asks for prices every 3 seconds until an answer holds them.
 */
#include "slots/framework/offers/cost_query.h"

#include "engine/task/waits.h"

namespace tidewheel::slots {
namespace {

constexpr double secondsBetweenTries = 3;

}  // namespace

Task<PriceList> QueryCost(Task<> ready, std::function<Task<net::IGameRemoteApiOther::Prices>()> ask) {
  // However `ready` ends, even by failing or being cancelled, the asking begins.
  co_await ready.WhenEnded();
  while (true) {
    if (auto prices = co_await ask()) co_return *prices;
    co_await Seconds(secondsBetweenTries);
  }
}

}  // namespace tidewheel::slots
