#pragma once

#include "account/money/current_user_balance.h"
#include "net/events/event_queue_runner.h"
#include "net/session/game_sync_service.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "slots/small_spin/bet_manager_v2.h"
#include "slots/small_spin/slots_service.h"

namespace tidewheel::slots {

// A spin of the small pipeline has two halves. Spin pays, and the title starts its reels when it sees
// IsSpinning. Stop plays the events of the next result, which do all the rest, and confirms the bet.
class SpinManagerV2 : public Scoped, public IDisposable {
 public:
  SpinManagerV2(FutureResultsRepo& futureResults, account::CurrentUserBalance& balance,
                BetManagerV2& betManager, net::EventQueueRunner& eventQueueRunner, SlotsService& slotsService,
                net::GameSyncService& session, shell::GameEntranceManager& entrance);

  Property<bool> CanSpin{true};  // the title says
  const ReadOnlyProperty<bool>& CanStop() const { return _canStop; }
  // Until the events of its result have run.
  const ReadOnlyProperty<bool>& IsSpinning() const { return _isSpinning; }
  // While fewer have been played than there are.
  const ReadOnlyProperty<bool>& IsFreeSpin() const { return _isFreeSpin; }
  const ReadOnlyProperty<int>& FreeSpins() const { return _freeSpins; }
  const ReadOnlyProperty<int>& FreePlayed() const { return _freePlayed; }

  void Spin();
  // Without a result, the spin goes on until one has come; the server is asked until then.
  void Stop();
  // Who leaves while the reels turn hasn't played.
  void Dispose() override;

  void SetFreeSpins(int freeSpins, int freePlayed);
  void AddFreSpins(int count) { SetFreeSpins(_freeSpins.Current() + count, _freePlayed.Current()); }

 private:
  Task<> StopAsync();
  Task<bool> FetchAsync(bool isQuiet);

  FutureResultsRepo& _futureResults;
  account::CurrentUserBalance& _balance;
  BetManagerV2& _betManager;
  net::EventQueueRunner& _eventQueueRunner;
  SlotsService& _slotsService;
  net::GameSyncService& _session;
  shell::GameEntranceManager& _entrance;

  Property<bool> _canStop, _isSpinning, _isFreeSpin;
  Property<int> _freeSpins, _freePlayed;
  int64_t _bet = 0;  // of the spin under way
  net::Booking _booking;
  bool _isWaitingForStop = false;
};

}  // namespace tidewheel::slots
