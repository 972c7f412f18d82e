/*
 * Holds the results that the server has drawn ahead and plays them one at a time. Batches fill the
 * cache; SpinAsync takes the front result, and RunAsync works out its win, books it, sends the
 * confirmation and runs its events. The answer arrives in OnConfirmSucceeded, which compares the
 * wins and wakes those who wait for that id. The bet stays fixed from the start of a bet to its
 * end, whatever the player chooses meanwhile. Purchases bring new results by replacing the cache.
 */
#include "slots/framework/game_data_source.h"

#include <cmath>

#include "core/data/amounts.h"
#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/stream/combine.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {

namespace {

// Up to the first that can't be played: those behind it build on it.
std::vector<SpinResultRef> ReadBatch(const Json& batch) {
  std::vector<SpinResultRef> results;
  try {
    // If the third of five can't be read, the first two are still returned.
    for (const Json& each : batch) results.push_back(std::make_shared<SpinResult>(each));
  } catch (const JsonError& fault) {
    LogError("GameDataSource", "a result is refused: {}", fault.what());
  }
  return results;
}

// In words, and with nothing to play. What is sold may come with words, too.
bool IsRefusal(const Json& answer) {
  // A single result event already makes it an answer with something to play.
  for (const Json& event : answer["events"]) {
    if (event["type"] == "result") return false;
  }
  return answer["batch"].Size() == 0 && net::TellsThePlayer(answer["events"]);
}

// Purchases go on when the player leaves: what he has bought then waits for him.
Task<bool> BoughtAsync(Task<Json> purchase, Ref<GameDataSource> game, net::EventQueueRunner& eventRunner) {
  // Read before the wait, as something else may be present when the answer comes.
  const net::Booking sale = net::Booking::Present();
  const Json answer = co_await std::move(purchase);
  if (answer.IsNone()) co_return false;
  const bool isRefused = IsRefusal(answer);
  // The Ref can have become empty during the wait. The purchase has succeeded all the same, so the
  // answer is true though nothing is shown.
  if (!isRefused && !game) co_return true;
  if (Json batch = answer["batch"]; !isRefused && !batch.IsNone()) game->OnResetBatch(batch);
  const Task<> shown = eventRunner.RunAsync(answer["events"], nullptr, sale);
  // After a purchase the caller goes on when its events have ended; after a refusal he gets his
  // answer at once, while the words are still shown.
  if (!isRefused) co_await shown.WhenEnded();
  co_return !isRefused;
}

// None where the server has refused in words, and drawn nothing.
Task<std::optional<net::DoubleWinResultData>> DrawnAsync(Task<std::optional<net::DoubleWinResultData>> draw,
                                                         net::EventQueueRunner& eventRunner) {
  const net::Booking sale = net::Booking::Present();
  auto drawn = co_await std::move(draw);
  const bool isRefused = drawn && drawn->spin.empty() && net::TellsThePlayer(drawn->events);
  if (!isRefused) co_return drawn;
  eventRunner.RunAsync(drawn->events, nullptr, sale).Forget();
  co_return std::nullopt;
}

// Not for longer: what takes so long may have to ask the player something.
Task<> ShowBusyAsync(net::SystemStatus& status) {
  // Held by the coroutine, so the busy state ends after the wait or earlier when the task is
  // cancelled.
  const Subscription busy = status.EnterBusy();
  co_await Seconds(2);
}

}  // namespace

GameDataSource::GameDataSource(net::EventQueueRunner& eventRunner, net::EventHandleMethodMap& events,
                               net::SystemStatus& status, net::IGameRemoteApiOther& offers,
                               net::IAnalytics* analytics, Lazy<ICacheModeManager> cacheMode,
                               SpinResultProcessor& processor, Lazy<IGameListener> listener,
                               net::GameSyncService& session, IConfirmInfoSetter& confirmInfoSetter,
                               shell::IGameSessionRecord* record, shell::GameEntranceManager* entrance)
    : _eventRunner(eventRunner),
      _events(events),
      _status(status),
      _offers(offers),
      _analytics(analytics),
      _cacheMode(cacheMode),
      _processor(processor),
      _listener(listener),
      _session(session),
      _confirmInfoSetter(confirmInfoSetter),
      _record(record),
      _entrance(entrance),
      _spinResult(std::make_shared<slots::SpinResult>(Json::Object())) {
  // Done in the body, when all members exist, as the session can call back from here on.
  _session.SetListener(*this);
}

void GameDataSource::Initialize() {
  _events.Register("result", {*this, [this](const Json& event) { OnResult(event); }});
}

void GameDataSource::Initialize(const shell::InitializeGameData& data) {
  Json last = data.LastRunSpinResult();
  // Set first: boost, free spins and the question whether more is due are all read from it.
  // Without a last result an empty one stands in, so that there is something to read.
  _spinResult.Set(std::make_shared<slots::SpinResult>(last.IsNone() ? Json::Object() : last));
  SetBoost(SpinResult().Boost());
  UpdateFreeFromSpinResult();
  SetPendingWin(data.PendingWin());
  SetWin(data.PendingWin());
  // A bet that was left in the middle goes on as running, at the bet with which it was begun.
  const bool isMoreDue = !last.IsNone() && !SpinResult().IsBetOver();
  SetIsMoreDue(isMoreDue);
  if (isMoreDue) {
    _isBetting.Set(true);
    _resumeBet.Set(data.ResumeBet());
  }
  AddSpinResult(data.Batch);
}

void GameDataSource::AddSpinResult(const Json& batch) {
  if (batch.IsNone()) return;
  for (SpinResultRef& result : ReadBatch(batch)) {
    // With 12 as the highest id, a batch of 11, 12 and 13 adds only 13, so what is sent again
    // isn't played twice.
    if (result->Id() > MaxSpinResultId()) {
      _cache.push_back(std::move(result));
    } else {
      LogWarning("GameDataSource", "ignore id {}. max cache id {} ", result->Id(), MaxSpinResultId());
    }
  }
  _cacheUpdated.Send();
}

void GameDataSource::ResetSpinResult(const Json& batch) {
  // The ids aren't compared here, since the new batch takes the place of all that was waiting.
  _cache.clear();
  for (SpinResultRef& result : ReadBatch(batch)) _cache.push_back(std::move(result));
  _cacheUpdated.Send();
}

SpinResultRef GameDataSource::DequeueSpinResult() {
  // The cache must not be empty here; SpinAsync makes sure of it before the call.
  SpinResultRef next = _cache.front();
  _cache.pop_front();
  _cacheUpdated.Send();
  return next;
}

Stream<bool> GameDataSource::HasCacheObservable() const {
  // The first value is taken when this method is called, not when somebody subscribes.
  return _cacheUpdated.Map([this] { return !_cache.empty(); }).StartWith(!_cache.empty());
}

Task<> GameDataSource::SpinAsync(Handler<void()> begin) {
  if (_cache.empty()) co_await _session.ConfirmingTask().WhenEnded();  // may bring more
  // The listener gets one chance to fill the cache; if it is still empty then, the spin fails with
  // an exception.
  if (_cache.empty()) {
    LogError("GameDataSource", "no result cache! should not happen");
    co_await _listener->OnNoCacheWhenSpin();
    if (_cache.empty()) throw std::runtime_error("there is no result to play");
  }
  co_await RunAsync(DequeueSpinResult(), std::move(begin));
}

Task<> GameDataSource::RunAsync(SpinResultRef spinResult, Handler<void()> begin) {
  // Comes before all else, because the win that is added, confirmed and offered for doubling below
  // is read from the result. The pending win that it gets doesn't contain this result yet.
  _processor.Process(*spinResult, Bet(), PendingWin());
  Json confirmInfo = Json::Object({{"id", spinResult->Id()}, {"bet", Bet()}});
  _confirmInfoSetter.Set(confirmInfo, *spinResult);

  // From here on it counts, whatever becomes of its events.
  if (_record) _record->Update(spinResult->Game());
  SetPendingWin(core::Sum(PendingWin(), spinResult->Win()));
  _spinResult.Set(spinResult);
  // Entered before the confirmation is sent, so that the answer finds it.
  _confirming[spinResult->Id()] = spinResult;
  _booked = NextBooking();
  SetIsMoreDue(!spinResult->IsBetOver());  // before the record is kept: both are on the disk then
  _session.Confirm(confirmInfo);
  StartCostQueries();
  Guard(*this, [this] { _listener->OnStartRunSpinResultEvents(); });
  co_await begin().WhenEnded();
  co_await _eventRunner.RunAsync(spinResult->Events(), nullptr, _booked).WhenEnded();
  // Only after the events, so that the counters don't give away new free spins before they have
  // been shown.
  UpdateFreeFromSpinResult();
}

void GameDataSource::OnConfirmSucceeded(const Json& response, const Json& confirmInfos) {
  Json details = response["account_change"]["details"];
  size_t index = 0;
  for (const Json& record : confirmInfos) {
    // Details belong to records by position, so the index moves on even for a record that is
    // skipped below.
    Json detail = details[index++];
    // Taken out of the map, so a second answer for the same id finds nothing and is passed over.
    auto played = _confirming.extract(core::GetLong(record, "id", 0));
    if (!played) continue;  // of an earlier visit
    if (!detail.IsNone()) Guard(*this, [&] { ValidateConfirmResponse(*played.mapped(), detail); });
    // Sent after the removal: who asks from now on returns at once, and who waits already is
    // woken.
    _acknowledged.Send(played.key());
  }
}

// The client has worked out the win by itself.
void GameDataSource::ValidateConfirmResponse(const slots::SpinResult& played, const Json& detail) const {
  int64_t serverWin = core::GetLong(detail, "win", 0);
  // A difference is only reported; the win that the client has worked out stays.
  if (serverWin == played.Win()) return;
  LogError("GameDataSource", "win error. client win:{}  server win:{}  id:{}", played.Win(), serverWin,
           played.Id());
  if (!_analytics) return;
  _analytics->CustomEvent("win_error", Json::Object({{"client_win", played.Win()},
                                                     {"server_win", serverWin},
                                                     {"id", played.Id()},
                                                     {"rid", played.Data()["rid"]}}));
}

Task<> GameDataSource::WaitConfirmCompletedAsync(int64_t id) {
  // An id that isn't waiting for its answer, because it has come or the result was not run, needs
  // no wait.
  if (!_confirming.contains(id)) co_return;
  co_await _acknowledged.First([id](int64_t each) { return each == id; });
}

void GameDataSource::OnAddBatch(const Json& batch) { AddSpinResult(batch); }
void GameDataSource::OnResetBatch(const Json& batch) { ResetSpinResult(batch); }

std::map<std::string, std::string> GameDataSource::ConfirmParameters() {
  return {{"max_cache_id", std::to_string(MaxSpinResultId())}, {"feature", _confirmFeature}};
}

// The server has changed what the last result has left.
void GameDataSource::OnResult(const Json& event) {
  Json data = event["data"];
  if (Json state = data["game"]; !state.IsNone()) {
    // Built only to see whether the state can be read: if it can't, the exception leaves the
    // record and the current result untouched.
    slots::SpinResult checked(Json::Object({{"game", state}}));
    if (_record) _record->Update(state);
    _spinResult.Current()->UpdateGame(state);
  }
  _spinResult.Current()->UpdatePaidReFree(data);
  _spinResult.Current()->UpdatePaidReSpin(data);
  SetIsMoreDue(!SpinResult().IsBetOver());
}

void GameDataSource::SetIsMoreDue(bool isMoreDue) {
  if (_entrance) _entrance->SetIsUnfinished(isMoreDue);
}

int64_t GameDataSource::Bet() const {
  int64_t resumed = _resumeBet.Current();
  // A running bet goes before the chosen one. Begun at 20,000, it stays there even if the choice
  // moves to 50,000.
  return resumed > 0 ? resumed : GetBet(_originBet.Current());
}

Stream<int64_t> GameDataSource::BetObservable() const {
  return CombineLatest(_cacheMode->GetBetObservable(_originBet.Values()), _resumeBet.Values())
      .Map([](int64_t bet, int64_t resumed) { return resumed > 0 ? resumed : bet; })
      .Distinct();
}

void GameDataSource::OnBetStart() {
  // Freezes the bet now in force; until OnBetFinished, changes of step or boost don't reach it.
  _resumeBet.Set(Bet());
  _isBetting.Set(true);
  SetWinDirty();
  SetPendingWin(0);
}

void GameDataSource::OnBetFinished() {
  ResetResumeBet();
  _isBetting.Set(false);
}

// Rounds to hundredths: 1.4999 becomes 1.5.
void GameDataSource::SetBoost(double boost) { _boost.Set(std::nearbyint(boost * 100) / 100); }

bool GameDataSource::IsBoostEqual(double one, double other) { return std::abs(one - other) < 0.001; }

void GameDataSource::UpdateFreeFromSpinResult() {
  _freeTimes.Set({.Played = SpinResult().FreePlayed(), .Left = SpinResult().FreeSpins()});
  _isInFree.Set(SpinResult().FreeSpins() > 0);
}

void GameDataSource::OnFreeSpinStart() {
  slots::FreeTimes now = _freeTimes.Current();
  // Counts the spin as soon as it starts: 3 played and 7 left become 4 and 6. Whether the game is
  // in free spins isn't touched, so the last one still counts as free while it runs.
  _freeTimes.Set({.Played = now.Played + 1, .Left = now.Left - 1});
}

Task<std::optional<int>> GameDataSource::SetFreeModeAsync(int freeMode, bool isByClock) {
  // A choice made by the clock shows no busy state, neither here nor in the request.
  const Task<> busy = isByClock ? Task<>() : ShowBusyAsync(_status);
  co_await _session.ConfirmingTask().WhenEnded();
  busy.Cancel();
  Json answer = co_await _session.PerformRawAsync(
      {.name = "choose_free_mode",
       .parameters = {{"free_mode", std::to_string(freeMode)}},
       .isBusy = !isByClock,
       .tellsOfRefusal = _hasChosenInVain ? std::optional(false) : std::nullopt});
  if (answer.IsNone()) {
    // The exchange returns the old flag: the first failure only sets it, a second without a
    // success between them enters the game again.
    if (std::exchange(_hasChosenInVain, true) && _entrance) _entrance->EnterAgain();
    co_return std::nullopt;
  }
  _hasChosenInVain = false;
  for (const Json& event : answer["events"]) {
    // The mode that the server reports goes before the one that was asked for.
    if (event["type"] == "result") freeMode = core::GetInt(event["data"]["game"], "free_mode", freeMode);
  }
  co_return freeMode;
}

void GameDataSource::StartCostQueries() {
  auto ask = [this](Task<PriceList>& cost, bool isOffered, auto prices) {
    // The old query is stopped even if the new result has no such offer.
    cost.Cancel();
    if (isOffered) cost = QueryCost(_session.ConfirmingTask(), std::move(prices));
  };
  // Bet and win are read when the server is asked, which is after the confirmation, not when the
  // query starts.
  ask(DoubleWinCost, SpinResult().CanDoubleWin(),
      [this] { return _offers.GetDoubleWinGemCost(Bet(), SpinResult().Win()); });
  ask(ReFreeCost, SpinResult().CanReFree(), [this] { return _offers.GetReFreeGemCost(Bet()); });
  ask(ReSpinCost, SpinResult().CanReSpin(), [this] { return _offers.GetReSpinGemCost(Bet()); });
}

Task<std::optional<net::DoubleWinResultData>> GameDataSource::DoubleWinAsync(net::CostInfo costInfo) {
  return DrawnAsync(_offers.DoubleWinAsync(std::move(costInfo)), _eventRunner);
}

Task<bool> GameDataSource::ReFreeAsync(net::CostInfo costInfo) {
  return PlayBoughtAsync(_offers.ReFreeAsync(_session.GameSessionId(), std::move(costInfo)));
}

Task<bool> GameDataSource::ReSpinAsync(net::CostInfo costInfo) {
  return PlayBoughtAsync(_offers.ReSpinAsync(_session.GameSessionId(), std::move(costInfo)));
}

Task<bool> GameDataSource::PlayBoughtAsync(Task<Json> purchase) {
  // Passes itself as a Ref to a free function, which can outlive this object and notice that it
  // has gone.
  return BoughtAsync(std::move(purchase), *this, _eventRunner);
}

}  // namespace tidewheel::slots
