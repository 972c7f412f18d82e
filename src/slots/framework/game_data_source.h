#pragma once

#include <deque>
#include <map>

#include "net/analytics.h"
#include "net/calls/system_status.h"
#include "net/session/game_sync_service.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "slots/framework/offers/cost_query.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/framework/spins/spin_result_processor.h"
#include "slots/framework/wins/win_meter.h"

namespace tidewheel::slots {

struct FreeTimes {
  int Played = 0, Left = 0;
  friend bool operator==(const FreeTimes&, const FreeTimes&) = default;
};

// How the game that the player is in stands: the results to play, the bet and what it has won (see WinMeter),
// the free spins, and what may be bought. Each result that is played is confirmed to the server.
class GameDataSource : public WinMeter,
                       public net::GameSyncService::IListener,
                       public IInitializable,
                       public Scoped {
 public:
  GameDataSource(net::EventQueueRunner& eventRunner, net::EventHandleMethodMap& events,
                 net::SystemStatus& status, net::IGameRemoteApiOther& offers, net::IAnalytics* analytics,
                 Lazy<ICacheModeManager> cacheMode, SpinResultProcessor& processor,
                 Lazy<IGameListener> listener, net::GameSyncService& session,
                 IConfirmInfoSetter& confirmInfoSetter, shell::IGameSessionRecord* record,
                 shell::GameEntranceManager* entrance);
  void Initialize() override;

  // Takes over how the game stands when the player comes in. Whatever bet was interrupted goes on at its own
  // amount: see IsBetting.
  void Initialize(const shell::InitializeGameData& data);

  // -- The results

  // The one that is played, or was played last. Never none.
  const slots::SpinResult& SpinResult() const { return *_spinResult.Current(); }
  const ReadOnlyProperty<SpinResultRef>& SpinResultObservable() const { return _spinResult; }
  // Those that are still to come.
  const std::deque<SpinResultRef>& Cache() const { return _cache; }
  const Signal& SpinResultCacheUpdated() const { return _cacheUpdated; }
  Stream<bool> HasCacheObservable() const;

  // Plays the next result, and ends when its events have run. One at a time. Its bet counts before `begin`,
  // which comes before the events.
  Task<> SpinAsync(Handler<void()> begin = {});
  // When the server has booked the one that is played; and when it will have booked the next one, with the
  // bet that is paid for it.
  const net::Booking& Booked() const { return _booked; }
  const net::Booking& NextBooking() const { return _session.NextBooking(); }
  // Ends when the server has acknowledged this one.
  Task<> WaitConfirmCompletedAsync(int64_t id);
  void SetConfirmFeature(std::string feature) { _confirmFeature = std::move(feature); }
  const ReadOnlyProperty<bool>& ConfirmFaulted() const { return _session.ConfirmFaulted(); }
  const ReadOnlyProperty<bool>& Leaving() const { return _session.Leaving(); }

  // -- The bet

  int64_t Bet() const;  // that is in force: a whole bet is played at its own, whatever is chosen meanwhile
  Stream<int64_t> BetObservable() const;
  int64_t GetBet(int64_t originBet) const { return _cacheMode->GetModeBet(originBet); }
  void SetOriginBet(int64_t bet) { _originBet.Set(bet); }  // what the player has chosen
  void ResetResumeBet() { _resumeBet.Set(0); }
  // From its start until nothing more of it is to be played.
  const ReadOnlyProperty<bool>& IsBetting() const { return _isBetting; }
  void OnBetStart();
  void OnBetFinished();

  const ReadOnlyProperty<double>& Boost() const { return _boost; }
  void SetBoost(double boost);  // to 2 decimals
  static bool IsBoostEqual(double one, double other);
  bool IsBoostChanged() const { return !IsBoostEqual(_boost.Current(), SpinResult().Boost()); }

  // Wins given at the standard bet, or as a multiple of the bet; the meter runs on by as much.
  int64_t GetRealWin(int64_t winBase) const { return SpinResult().GetRealWin(Bet(), winBase); }
  int64_t GetRealWinFromPays(double pays) const { return core::ToAmount(static_cast<double>(Bet()) * pays); }
  void AddRealWin(int64_t winBase) { AddWin(GetRealWin(winBase)); }
  void AddRealWinFromPays(double pays) { AddWin(GetRealWinFromPays(pays)); }

  // -- Free spins

  const ReadOnlyProperty<slots::FreeTimes>& FreeTimes() const { return _freeTimes; }
  int FreeLeft() const { return _freeTimes.Current().Left; }
  const ReadOnlyProperty<bool>& IsInFree() const { return _isInFree; }
  void UpdateFreeFromSpinResult();
  void OnFreeSpinStart();
  // Tells the server which kind of free spins the player has chosen. Gives the one that it has then, which is
  // another if an earlier choice has reached it unanswered; none when it doesn't agree. Where it goes on so,
  // the player comes in anew, and finds what is so. Where the clock has chosen, he doesn't wait for it.
  Task<std::optional<int>> SetFreeModeAsync(int freeMode, bool isByClock);

  // -- What may be bought

  bool CanDoubleWin() const { return SpinResult().CanDoubleWin(); }
  bool CanReFree() const { return SpinResult().CanReFree() && _listener->CanStartBet(); }
  bool CanReSpin() const { return SpinResult().CanReSpin() && _listener->CanStartBet(); }
  // Their prices, which are asked for as soon as a result offers them, until the next result comes.
  Task<PriceList> DoubleWinCost, ReFreeCost, ReSpinCost;
  Task<std::optional<net::DoubleWinResultData>> DoubleWinAsync(net::CostInfo costInfo);
  // Whether the server has sold it: the results to come are then those that were bought.
  Task<bool> ReFreeAsync(net::CostInfo costInfo);
  Task<bool> ReSpinAsync(net::CostInfo costInfo);

  void OnConfirmSucceeded(const Json& response, const Json& confirmInfos) override;
  void OnAddBatch(const Json& batch) override;
  void OnResetBatch(const Json& batch) override;
  std::map<std::string, std::string> ConfirmParameters() override;

 private:
  void AddSpinResult(const Json& batch);
  void ResetSpinResult(const Json& batch);
  int64_t MaxSpinResultId() const { return _cache.empty() ? SpinResult().Id() : _cache.back()->Id(); }
  SpinResultRef DequeueSpinResult();

  Task<> RunAsync(SpinResultRef spinResult, Handler<void()> begin);
  void ValidateConfirmResponse(const slots::SpinResult& played, const Json& detail) const;
  void OnResult(const Json& event);
  void SetIsMoreDue(bool isMoreDue);
  void StartCostQueries();
  Task<bool> PlayBoughtAsync(Task<Json> purchase);

  net::EventQueueRunner& _eventRunner;
  net::EventHandleMethodMap& _events;
  net::SystemStatus& _status;
  net::IGameRemoteApiOther& _offers;
  net::IAnalytics* _analytics;
  Lazy<ICacheModeManager> _cacheMode;
  SpinResultProcessor& _processor;
  Lazy<IGameListener> _listener;
  net::GameSyncService& _session;
  IConfirmInfoSetter& _confirmInfoSetter;
  shell::IGameSessionRecord* _record;
  shell::GameEntranceManager* _entrance;

  Property<SpinResultRef> _spinResult;
  net::Booking _booked;
  std::deque<SpinResultRef> _cache;
  Signal _cacheUpdated;
  std::string _confirmFeature;
  std::map<int64_t, SpinResultRef> _confirming;  // those that the server hasn't acknowledged yet
  Subject<int64_t> _acknowledged;

  Property<int64_t> _originBet{1}, _resumeBet;  // that is chosen, and that of the play under way, or else 0
  Property<double> _boost{1};
  Property<bool> _isBetting;

  Property<slots::FreeTimes> _freeTimes;
  Property<bool> _isInFree;
  bool _hasChosenInVain = false;
};

}  // namespace tidewheel::slots
