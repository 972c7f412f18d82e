#include "net/session/game_sync_service.h"

#include <algorithm>

#include "core/data/record_values.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::net {
namespace {

constexpr double confirmRetryDelay = 0.5;  // seconds
constexpr double longestWayOut = 3;        // seconds: the next scene may be named over the channel

struct ForceLeaveData {
  core::LocalizeString title, content;
};
BOOST_DESCRIBE_STRUCT(ForceLeaveData, (), (title, content))

struct GameApiResponse {
  Json events, batch;
};
BOOST_DESCRIBE_STRUCT(GameApiResponse, (), (events, batch))

struct AccountChange {
  std::string bet_type;
  int64_t amount = 0;
};
BOOST_DESCRIBE_STRUCT(AccountChange, (), (bet_type, amount))

struct PendingWinResponse {
  AccountChange account_change;
};
BOOST_DESCRIBE_STRUCT(PendingWinResponse, (), (account_change))

}  // namespace

GameSyncService::GameSyncService(EventHandleMethodMap& events, EventQueueRunner& eventRunner,
                                 IGameRemoteApi& api, const SessionLimits& limits,
                                 ConfirmInfoDataSource& pending, ICurrentUserBalance& balance)
    : _events(events),
      _eventRunner(eventRunner),
      _api(api),
      _limits(limits),
      _pending(pending),
      _balance(balance) {
  Completion<> nothing;
  nothing.Set();
  _confirming = nothing.GetTask();
}

void GameSyncService::Initialize() {
  _events.Register("set_game_session_id",
                   {*this, [this](const Json& event) { _gameSessionId = event["id"].Text(); }});
  auto forceLeave = [this](const ForceLeaveData& data) {
    const std::string &title = data.title, &content = data.content;
    return title.empty() && content.empty() ? _losePlace() : _forceLeave(title, content);
  };
  _events.Register("force_leave_machine", {*this, forceLeave});
}

Task<> GameSyncService::NotLeavingAsync() const {
  co_await _leaving.Values().First([](bool is) { return !is; });
}

Task<bool> GameSyncService::HasLeftAsync() const {
  co_await _leaveAnswer.WhenEnded();
  co_return _leaving.Current();
}

void GameSyncService::Confirm(const Json& record) {
  _pending.AddPending(_gameSessionId, record, std::exchange(_next, {}));
  if (_confirming.IsRunning()) return;
  Completion<> confirming;
  _confirming = confirming.GetTask();
  WatchAsync(confirming).Forget();
}

Task<> GameSyncService::WatchAsync(Completion<> confirming) {
  Task<> loop = ConfirmPendingAsync();
  co_await loop.WhenEnded();
  if (loop.Status() == TaskStatus::Done) {
    confirming.Set();
    co_return;
  }
  if (!GetScope().HasEnded()) {
    LogError("GameSyncService", "confirm faulted!");
    _confirmFaulted.Set(true);
  }
  if (std::exception_ptr failure = loop.Failure()) {
    LogError("GameSyncService", "{}", Describe(failure));
    confirming.Fail(failure);
    confirming.GetTask().Failure();  // has been logged
  } else {
    confirming.Cancel();
  }
  co_await _explanation.WhenEnded();
  if (!_leaving.Current()) co_await _offerToLeave(_pending.HasPendingConfirmInfos());
}

Task<> GameSyncService::ConfirmPendingAsync() {
  for (int errors = 0; _pending.HasPendingConfirmInfos();) {
    co_await NotLeavingAsync();
    Json sent = _pending.GetPendingConfirmInfos();
    _pending.Send();
    const Booking call;
    ServerResponse response = co_await call.Do([&] {
      return _api.ConfirmAsync(
          _gameSessionId, sent,
          _listener ? _listener->ConfirmParameters() : std::map<std::string, std::string>());
    });
    call.End();
    co_await NotLeavingAsync();

    if (response.isError) {
      if (++errors > _limits.confirm_error_retry_count) {
        if (!co_await AskRetryOrLeave()) throw Cancelled();
        errors = 0;
      } else {
        co_await Seconds(confirmRetryDelay);
        LogError("GameSyncService", "confirm error, retry... {}", errors);
      }
      continue;
    }
    errors = 0;
    if (response.content.IsNone()) {  // refused
      _explanation = response.explanation.value_or(Task<>());
      throw Cancelled();
    }

    auto answer = FromJson<GameApiResponse>(response.content);
    _pending.Settle(sent, call.Ended());
    _pending.RemovePending(_gameSessionId, sent);
    if (_listener) _listener->OnConfirmSucceeded(response.content, sent);
    if (_listener && !answer.batch.IsNone()) _listener->OnAddBatch(answer.batch);
    co_await RunAsync(answer.events, call);
  }
}

Task<> GameSyncService::RunAsync(const Json& events, const Booking& booking) {
  ++_changes;
  return _eventRunner.RunAsync(events, nullptr, booking);
}

Task<Json> GameSyncService::PerformRawAsync(GameAction action) {
  const Booking call = Booking::OfCall();
  const Json content = (co_await SendAsync(std::move(action), call)).content;
  co_await FollowAsync(content, call);
  co_return content;
}

Task<ServerResponse> GameSyncService::SendAsync(GameAction action, Booking call) {
  ServerResponse response =
      co_await call.Do([&] { return _api.PerformAsync(_gameSessionId, std::move(action)); });
  call.End();
  co_return response;
}

Task<> GameSyncService::FollowAsync(Json response, Booking call) {
  if (response.IsNone()) co_return;
  auto answer = FromJson<GameApiResponse>(response);
  if (_listener && !answer.batch.IsNone()) _listener->OnResetBatch(answer.batch);
  co_await RunAsync(answer.events, call);
}

Task<bool> GameSyncService::PerformAsync(GameAction action) {
  co_return !(co_await PerformRawAsync(std::move(action))).IsNone();
}

Task<bool> GameSyncService::SyncAsync() {
  const int sync = ++_syncs;
  const Booking call = Booking::OfCall();
  // Why it is refused, he reads each time: the game stands still then.
  const ServerResponse response =
      co_await SendAsync({.name = "sync", .isBusy = false, .tellsOfRefusal = true}, call);
  if (response.isError) co_return false;
  if (!response.content.IsNone()) {
    ++_syncs;
    co_await FollowAsync(response.content, call);
    co_return true;
  }
  _refusedSync = std::max(_refusedSync, sync);
  if (response.explanation) co_await response.explanation->WhenEnded();
  if (sync != _syncs || IsOver()) throw Cancelled();
  co_return false;
}

void GameSyncService::CompletePendingWin(std::string pendingWinId, bool isBusy, Handler<void()> onSucceeded) {
  CompletePendingWinAsync(std::move(pendingWinId), isBusy, std::move(onSucceeded)).Forget();
}

// The win comes first, for what the events tell may hold it.
Task<> GameSyncService::CompletePendingWinAsync(std::string pendingWinId, bool isBusy,
                                                Handler<void()> onSucceeded) {
  // An earlier call may have done it. Its answer is lost then, or still to come, and this one may bring 0.
  const Booking win = _pendingWins[pendingWinId];
  win.Send();
  const Booking call;
  const ServerResponse answer =
      co_await SendAsync({.name = "commit_pending_win",
                          .parameters = {{"pending_win_id", std::move(pendingWinId)}},
                          .isBusy = isBusy,
                          .isSentOnce = true},
                         call);
  const Json& response = answer.content;
  if (response.IsNone()) co_return;
  AccountChange change = FromJson<PendingWinResponse>(response).account_change;
  if (!change.bet_type.empty()) {
    const auto gain = BalanceData::From(change.bet_type, change.amount);  // fails for an unknown currency
    if (change.amount != 0 && win.Ended() == Booking::never) {
      win.End(call.Ended());
      _balance.GainAsync(gain, {}, win).Forget();
    }
  }
  co_await FollowAsync(response, call);
  onSucceeded().Forget();
}

// One that the server has refused, and that only waits for the player, doesn't hold up the next.
Task<bool> GameSyncService::LeaveAsync() {
  if (!_leaveAnswer.IsRunning()) _leave = SendLeaveAsync();
  return _leave;
}

Task<bool> GameSyncService::SendLeaveAsync() {
  const bool hasLeft = _leaving.Current();  // then he stays so, whatever becomes of this
  ServerResponse response;
  do {
    _leaving.Set(true);
    Subscription way = _eventRunner.BeginWay();
    Json sent = _pending.GetPendingConfirmInfos();
    _pending.Send();
    const Booking call;
    const Task<ServerResponse> answer =
        call.Do([&] { return _api.LeaveAsync(_gameSessionId, _pending.GetPendingInfoJson()); });
    _leaveAnswer = answer;
    co_await answer.WhenEnded();
    call.End();
    response = answer.Status() == TaskStatus::Done ? answer.Value() : ServerResponse();
    if (!response.content.IsNone()) {
      _pending.Settle(sent, call.Ended());
      _next.End(call.Ended());
      call.Do([&] { return GoAsync(response.content["events"], sent, std::move(way)); }).Forget();
      co_return true;
    }
    _leaving.Set(hasLeft);
  } while (co_await AskToLeaveAgainAsync(response));
  if (!_leaving.Current()) _stays.Send();
  co_return false;
}

Task<bool> GameSyncService::AskToLeaveAgainAsync(ServerResponse answer) {
  Task<bool> again = _askToLeaveAgain(answer);
  co_await again.WhenEnded();
  co_return again.Status() == TaskStatus::Done ? again.Value() : false;
}

// The next scene is the end of this service.
Task<> GameSyncService::GoAsync(Json events, Json sent, Subscription way) {
  // What was played since the leave was sent is still unknown to the server.
  auto forget = [&pending = _pending, id = _gameSessionId, sent] { pending.RemovePending(id, sent); };
  auto special = std::make_shared<EventHandleMethodMap>();
  special->Register("clear_pending_confirm_infos", {_pending, forget});
  _eventRunner.CancelRunningTask();
  co_await _eventRunner.RunAsync(std::move(events), special).WhenEnded();
  co_await Seconds(longestWayOut);
  way.End();
  if (co_await AskToLeaveAgainAsync({})) Leave();
}

}  // namespace tidewheel::net
