#include "slots/small_spin/spin_manager_v2.h"

#include "core/data/json_fields.h"
#include "core/retry.h"
#include "engine/stream/combine.h"

namespace tidewheel::slots {
namespace {

constexpr double betweenFetches = 3;  // seconds

}  // namespace

SpinManagerV2::SpinManagerV2(FutureResultsRepo& futureResults, account::CurrentUserBalance& balance,
                             BetManagerV2& betManager, net::EventQueueRunner& eventQueueRunner,
                             SlotsService& slotsService, net::GameSyncService& session,
                             shell::GameEntranceManager& entrance)
    : _futureResults(futureResults),
      _balance(balance),
      _betManager(betManager),
      _eventQueueRunner(eventQueueRunner),
      _slotsService(slotsService),
      _session(session),
      _entrance(entrance) {
  CombineLatest(_isSpinning.Values(), _isFreeSpin.Values())
      .Subscribe(*this,
                 [this](bool isSpinning, bool isFree) { _betManager.CanSetBet.Set(!isSpinning && !isFree); })
      .EndWith(*this);
}

void SpinManagerV2::Spin() {
  if (!CanSpin.Current() || _isSpinning.Current()) return;
  _bet = _betManager.Bet().Current();
  _booking = {};
  if (!_isFreeSpin.Current() && !_balance.Spend({.coin = _bet}, _booking)) return;
  _isSpinning.Set(true);
  _canStop.Set(true);
}

void SpinManagerV2::Dispose() {
  if (_canStop.Current()) _balance.Refuse(_booking);
}

void SpinManagerV2::Stop() {
  if (_canStop.Current() && !_isWaitingForStop) StopAsync().Forget();
}

Task<> SpinManagerV2::StopAsync() {
  if (_futureResults.Count() == 0) {
    _isWaitingForStop = true;
    const Task<bool> fetching = core::RetryAsync(
        [this, hasAsked = false]() mutable { return FetchAsync(std::exchange(hasAsked, true)); },
        betweenFetches);
    co_await Until([this] { return _futureResults.Count() > 0; });  // they may come by any list of events
    fetching.Cancel();
    _isWaitingForStop = false;
  }
  _canStop.Set(false);
  const Json events = _futureResults.Dequeue()["events"];
  const Task<> show = _eventQueueRunner.RunAsync(events, nullptr, _booking);
  for (const Json& event : events) {  // he may leave before the show comes to it
    if (event["type"] == "set_free_spins")
      _entrance.SetIsUnfinished(core::GetInt(event, "free_played", 0) < core::GetInt(event, "free_spins", 0));
  }
  _slotsService.Confirm(_bet, _booking);
  co_await show.WhenEnded();
  _isSpinning.Set(false);
}

// Whether there is a result then. The answer to a confirmation may bring some. Who is on his way out asks for
// none: he would have to pay for it, and may never see it.
Task<bool> SpinManagerV2::FetchAsync(bool isQuiet) {
  co_await Until([this] { return !_slotsService.IsConfirming() && !_session.Leaving().Current(); });
  if (_futureResults.Count() == 0) co_await _slotsService.FetchMoreFutureResults(_bet, isQuiet).WhenEnded();
  co_return _futureResults.Count() > 0;
}

void SpinManagerV2::SetFreeSpins(int freeSpins, int freePlayed) {
  _freeSpins.Set(freeSpins);
  _freePlayed.Set(freePlayed);
  _isFreeSpin.Set(freePlayed < freeSpins);
  _entrance.SetIsUnfinished(freePlayed < freeSpins);
}

}  // namespace tidewheel::slots
