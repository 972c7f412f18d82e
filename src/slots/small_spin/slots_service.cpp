/*
 * Requests of the small pipeline go out here, and results made ahead wait in a queue. Confirm puts
 * a bet and its booking in two parallel lists; ConfirmAsync sends all that wait in one request,
 * and loops while more has come. SettleAsync follows each of these requests apart from the loop
 * and ends its bookings.
 */
#include "slots/small_spin/slots_service.h"

#include "account/sign_in/dev.h"
#include "engine/base/log.h"

namespace tidewheel::slots {
namespace {

// Also when he has left by then. Where no answer has come, the next balance says what is so.
Task<> SettleAsync(Ref<account::CurrentUserBalance> balance, net::ServerCall call, net::Booking confirmation,
                   std::vector<net::Booking> spins) {
  co_await call.done.WhenEnded();
  const bool isTaken = call.done.Status() == TaskStatus::Done && call.done.Value();
  for (const net::Booking& spin : spins) {
    spin.End(confirmation.Ended());  // before the events of the answer, which know of it
    // A refusal needs an answer that says no. A lost request refuses nothing, since the server may
    // have taken the bets.
    if (!isTaken && !confirmation.IsLost() && balance) balance->Refuse(spin);
  }
}

}  // namespace

net::ServerCall GameService::Perform(net::RunFromServerRequest request,
                                     net::RunFromServerCallbacks callbacks) {
  request.parameters.emplace_back("id", _id);
  request.parameters.emplace_back("feature", account::Dev::GetSpinFeatureAndReset());
  return net::RunFromServer(_httpClient, std::move(request), std::move(callbacks), _pending.Token());
}

void SlotsService::Confirm(int64_t bet, const net::Booking& spin) {
  _waitConfirmBets.push_back(bet);
  _waitingSpins.push_back(spin);
  // While 100 is under way, 200 and 300 only wait; the loop then sends them together as [200,300].
  if (!IsConfirming()) _confirming = ConfirmAsync();
}

Task<> SlotsService::ConfirmAsync() {
  while (!_waitConfirmBets.empty()) {
    // Both lists are emptied before the first co_await, so a bet played meanwhile lands in the
    // next round together with its booking.
    const auto spins = std::exchange(_waitingSpins, {});
    const int64_t now = net::Booking::Now();
    for (const net::Booking& spin : spins) spin.Send(now);
    const net::Booking confirmation;
    const net::ServerCall call = confirmation.Do([this] {
      return _gameService.Perform(
          {.api = "/confirm",
           .httpMethod = "PUT",
           .parameters = {{"bets", ToJson(std::exchange(_waitConfirmBets, {})).Write()}},
           .isBusy = false,
           .isSentOnce = true});
    });
    {
      // The block leaves the root scope again before the loop waits, so only the settling belongs
      // to it.
      const Scope::Enter apart(Scope::Root());
      SettleAsync(_balance, call, confirmation, spins).Forget();
    }
    if (co_await call.done) continue;  // the events of the answer may take long, and hold nothing up
    // Also cancels a fetch of more results that is still on its way, as it shares the token.
    _gameService.CancelPendingRequests();
    LogError("SlotsService", "confirm failed.");
    co_return;
  }
}

void SlotsService::Dispose() {
  // Spins already sent have left this list, and are settled by SettleAsync.
  for (const net::Booking& spin : _waitingSpins) _balance.Refuse(spin);
}

Task<bool> SlotsService::FetchMoreFutureResults(int64_t bet, bool isQuiet) {
  net::RunFromServerCallbacks callbacks;
  if (isQuiet) {
    const Scope::Enter apart(Scope::Root());  // also when he has left by then
    callbacks = net::Quietly().On("error", [] {});
  }
  return _gameService
      .Perform({.api = "/game_session",
                .parameters = {{"method", "get_more_results"}, {"bet", std::to_string(bet)}},
                .isBusy = false},
               callbacks)
      .played;
}

void FutureResultsRepo::SetFutureResults(const Json& results) {
  _futureResults.clear();
  AddFutureResults(results);
}

void FutureResultsRepo::AddFutureResults(const Json& results) {
  for (Json result : results) _futureResults.push_back(result);
}

Json FutureResultsRepo::Dequeue() {
  // Throws on an empty queue, so Count has to be looked at first.
  Json oldest = _futureResults.at(0);
  _futureResults.pop_front();
  return oldest;
}

}  // namespace tidewheel::slots
