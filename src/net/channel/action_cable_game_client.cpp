#include "net/channel/action_cable_game_client.h"

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::net {
namespace {

// In seconds.
constexpr double resubscribeDelay = 0.5, pauseAfterRequest = 0.5, pauseBeforeRepeat = 1;
constexpr int mostRequests = 6, mostRepeats = 5;

}  // namespace

ActionCableGameClient::ActionCableGameClient(EventHandleMethodMap& events, Consumer& consumer,
                                             ActionCableManager& manager, const ICurrentUser& currentUser,
                                             GameSyncService& gameSyncService, IConnectionNotices& notices)
    : _events(events),
      _consumer(consumer),
      _manager(manager),
      _currentUser(currentUser),
      _gameSyncService(gameSyncService),
      _notices(notices) {}

void ActionCableGameClient::Initialize() {
  auto leave = [this](const Json& event) {
    _manager.Unsubscribe(event);
    if (!_subscription) Leave();
  };
  _events.Register("subscribe_game_channel", {*this, [this](const Json& event) { Enter(event); }});
  _events.Register("unsubscribe_game_channel", {*this, leave});
  _events.Register("need_sync", {*this, [this] { SyncAsync().Forget(); }});
  auto sync = [this] {
    if (!_staying.IsRunning()) _staying = SyncAsync();
  };
  _gameSyncService.Stays().Subscribe(*this, sync).EndWith(*this);
  _consumer.OnReconnectFailed().Subscribe(*this, [this] { _notices.OfferReboot(); }).EndWith(*this);
}

void ActionCableGameClient::Enter(const Json& info) {
  Ref<ChannelSubscription> subscription = _manager.CreateSubscription(info);
  if (!subscription) return;  // named again
  if (_subscription) _consumer.Unsubscribe(_subscription->Identifier());
  _subscription = subscription;
  _isReconnecting.Set(true);

  auto join = [this] {
    _isReconnecting.Set(false);
    _reconnectingPanel.End();
    SyncAsync().Forget();
  };
  subscription->OnError().Subscribe([this] { Lose(); }).EndWith(*this);
  subscription->OnClose()
      .Subscribe([this] {
        Lose();
        Return();
      })
      .EndWith(*this);
  subscription->OnSubscribe().Subscribe(join).EndWith(*this);
  subscription->OnReject()
      .Subscribe([this] {
        Leave();
        _gameSyncService.LosePlace();
      })
      .EndWith(*this);
  subscription->OnMessage().Subscribe([this](const Json& message) { Receive(message); }).EndWith(*this);
  if (_consumer.IsClosed()) Return();
}

void ActionCableGameClient::Lose() {
  _isReconnecting.Set(true);
  if (!_reconnectingPanel.IsLive()) _reconnectingPanel = _notices.ShowReconnecting();
}

void ActionCableGameClient::Leave() {
  if (_subscription) _consumer.Unsubscribe(_subscription->Identifier());
  _isReconnecting.Set(false);
  _reconnectingPanel.End();
}

void ActionCableGameClient::Receive(const Json& message) {
  // What the player has done himself has been shown already.
  Json sender = message[0]["__sender"];
  if (sender == Json(_currentUser.UuId())) return;
  if (sender.Kind() != JsonKind::Absent) message.RemoveAt(0);
  _gameSyncService.RunAsync(message).Forget();
}

// Not while the player is on his way out: the server might take him in again.
Task<> ActionCableGameClient::SyncAsync() {
  co_await _gameSyncService.NotLeavingAsync();
  int before = _gameSyncService.Changes();
  while (!co_await _gameSyncService.SyncAsync()) {
    if (!co_await _gameSyncService.AskRetryOrLeave()) co_return;
    co_await Seconds(resubscribeDelay);
    before = _gameSyncService.Changes();
  }
  const bool hasOthers = _gameSyncService.Changes() > before + 1;  // than its answer
  if (hasOthers && !_repeating.IsRunning()) _repeating = SyncAgainAsync();
}

// What else comes while the answer is on its way may be newer than that. Then it is asked again, a little
// later, but not for ever: in a busy room there is always something.
Task<> ActionCableGameClient::SyncAgainAsync() {
  for (int repeats = 0; repeats < mostRepeats; ++repeats) {
    co_await Seconds(pauseBeforeRepeat);
    co_await _gameSyncService.NotLeavingAsync();
    // Who comes back asks anyway. Who reads a refusal is asked what to do, unless another sync is under way.
    if (_consumer.IsClosed() || !_subscription || _gameSyncService.IsOutOfStep()) co_return;
    const int before = _gameSyncService.Changes();
    if (co_await _gameSyncService.SyncAsync() && _gameSyncService.Changes() <= before + 1) co_return;
  }
}

void ActionCableGameClient::Return() {
  if (!_returning.IsRunning()) _returning = ReturnAsync();
}

// The server may not know yet that the line has ended.
Task<> ActionCableGameClient::ReturnAsync() {
  for (int requests = 0; _consumer.IsClosed() && _subscription; ++requests) {
    if (requests == mostRequests) co_return _notices.OfferReboot();
    co_await Seconds(pauseAfterRequest * requests);
    // Who is on his way out needs none, unless he has to stay.
    co_await _gameSyncService.NotLeavingAsync();
    if (!_consumer.IsClosed() || !_subscription) co_return;
    Lose();
    co_await SyncAsync().WhenEnded();  // also by an answer that can't be read
  }
}

void ActionCableGameClient::Send(std::string_view action, const Json& data) {
  if (_subscription) return _subscription->Perform(action, data);
  LogError("ActionCableGameClient", "Error! No subscription. Please subscribe a channel before send action");
}

}  // namespace tidewheel::net
