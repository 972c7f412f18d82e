/*
 * Fetches the prices of an offer. Start drops the query before it, waits until the given task has
 * ended and then asks every few seconds until prices come.
 */
#include "slots/framework/cost_query.h"

#include "engine/task/waits.h"

namespace tidewheel::slots {
namespace {

constexpr double secondsBetweenTries = 3;

}  // namespace

void CostQuery::Start(Task<> ready, Ask ask) {
  Cancel();
  _answer = AskAsync(std::move(ready), std::move(ask));
}

Task<std::vector<net::CostInfo>> CostQuery::AskAsync(Task<> ready, Ask ask) {
  co_await ready.WhenEnded();
  while (true) {
    if (auto prices = co_await ask()) co_return *prices;
    co_await Seconds(secondsBetweenTries);
  }
}

}  // namespace tidewheel::slots
