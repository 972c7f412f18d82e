#pragma once

#include <deque>
#include <vector>

#include "account/money/current_user_balance.h"
#include "net/calls/server_calls.h"

namespace tidewheel::slots {

// Sends the requests of the small pipeline, each with the id of its session.
class GameService : public Scoped {
 public:
  explicit GameService(net::EventQueueHttpClient& httpClient) : _httpClient(httpClient) {}

  void SetId(std::string id) { _id = std::move(id); }
  net::ServerCall Perform(net::RunFromServerRequest request, net::RunFromServerCallbacks callbacks = {});
  // Its own only.
  void CancelPendingRequests() { std::exchange(_pending, {}).Cancel(); }

 private:
  net::EventQueueHttpClient& _httpClient;
  std::string _id;
  CancelSource _pending;
};

// Tells the server which bets were played, and asks it for results.
class SlotsService : public Scoped, public IDisposable {
 public:
  SlotsService(GameService& gameService, account::CurrentUserBalance& balance)
      : _gameService(gameService), _balance(balance) {}

  bool IsConfirming() const { return _confirming.IsRunning(); }
  // Bets go out in the order of playing, those that have waited together. They carry no id, so a request that
  // has failed is never sent again; what has waited for it goes with the next bet.
  // `spin` is the booking of what it costs and brings.
  void Confirm(int64_t bet, const net::Booking& spin = {});
  // What he leaves with before the server has heard of it hasn't been played.
  void Dispose() override;

  // Ends when the events of the answer have run, which bring the results; or when there is none. With
  // `isQuiet`, the player isn't told of that.
  Task<bool> FetchMoreFutureResults(int64_t bet, bool isQuiet);

 private:
  Task<> ConfirmAsync();

  GameService& _gameService;
  account::CurrentUserBalance& _balance;
  std::vector<int64_t> _waitConfirmBets;
  std::vector<net::Booking> _waitingSpins;  // theirs
  Task<> _confirming;
};

// The results that the server has made ahead, each an object with "events".
class FutureResultsRepo : public Scoped {
 public:
  size_t Count() const { return _futureResults.size(); }
  void SetFutureResults(const Json& results);
  void AddFutureResults(const Json& results);
  Json Dequeue();

 private:
  std::deque<Json> _futureResults;
};

}  // namespace tidewheel::slots
