#include "slots/small_spin/slots_service.h"

#include "account/sign_in/dev.h"
#include "engine/base/log.h"

namespace tidewheel::slots {

net::ServerCall GameService::Perform(net::RunFromServerRequest request,
                                     net::RunFromServerCallbacks callbacks) {
  request.parameters.emplace_back("id", _id);
  request.parameters.emplace_back("feature", account::Dev::GetSpinFeatureAndReset());
  return net::RunFromServer(_httpClient, std::move(request), std::move(callbacks), _pending.Token());
}

void SlotsService::Confirm(int64_t bet, const net::Booking& booking) {
  _waitConfirmBets.push_back(bet);
  _bookings.push_back(booking);
  if (!IsConfirming()) _confirming = ConfirmAsync();
}

Task<> SlotsService::ConfirmAsync() {
  while (!_waitConfirmBets.empty()) {
    const auto bookings = std::exchange(_bookings, {});
    const net::Booking confirmation;
    for (const net::Booking& each : bookings) each.Send();
    const net::ServerCall call =
        _gameService.Perform({.api = "/confirm",
                              .httpMethod = "PUT",
                              .parameters = {{"bets", ToJson(std::exchange(_waitConfirmBets, {})).Write()}},
                              .isBusy = false,
                              .isSentOnce = true,
                              .booking = confirmation});
    if (co_await call.done) continue;  // the events of the answer may take long, and hold nothing up
    for (const net::Booking& each : bookings) {
      if (!confirmation.IsLost()) _balance.Refuse(each);  // otherwise the next balance says what is so
    }
    _gameService.CancelPendingRequests();
    LogError("SlotsService", "confirm failed.");
    co_return;
  }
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
  Json oldest = _futureResults.at(0);
  _futureResults.pop_front();
  return oldest;
}

}  // namespace tidewheel::slots
