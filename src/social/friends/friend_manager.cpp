#include "social/friends/friend_manager.h"

#include <tuple>

#include "core/data/json_fields.h"
#include "social/friends/friend_request_views.h"

namespace tidewheel::social {
namespace {

bool IsMoreUrgent(const FriendRequest& a, const FriendRequest& b) {
  return std::tuple(a.IsPending(), a.Time, a.RequestId) > std::tuple(b.IsPending(), b.Time, b.RequestId);
}

// What an event doesn't name stays as it is.
template <class T, auto id>
void FillIfGiven(IdList<T, id>& list, const Json& records) {
  if (!records.IsNone()) list.Fill(FromJson<std::vector<T>>(records));
}

}  // namespace

FriendManager::FriendManager(net::EventHandleMethodMap& events, const net::EventQueueRunner& runner,
                             FriendService& service, shell::GameObjectFactory& objects,
                             const net::ActionCableManager& cable,
                             const net::EventQueueHttpClient& httpClient)
    : _runner(runner), _service(service), _objects(objects), _received(IsMoreUrgent) {
  FollowBreaks(cable);
  httpClient.Lost().Subscribe(*this, [this] { AskAgain(); }).EndWith(*this);
  _received.Changes()
      .Subscribe(*this,
                 [this] {
                   SetUnhandledCount(static_cast<int>(
                       std::ranges::count_if(_received.Current(), &FriendRequest::IsPending)));
                 })
      .EndWith(*this);

  events.Register("render_friends_info", {*this, [this](const Json& event) {
                                            SyncFriends(event);
                                            SyncFriendRequest(event);
                                            SetReady();
                                          }});
  auto on = [&](const char* type, auto handle) {
    events.Register(type, {*this, [this, handle](const Json& event) {
                             handle(event);
                             NoteChange();
                           }});
  };
  on("render_friends_list", [this](const Json& event) { SyncFriends(event); });
  on("render_friend_requests", [this](const Json& event) { SyncFriendRequest(event); });
  on("delete_friend_ok", [this](const Json& event) { _friends.Remove(core::GetLongAttr(event, "user_id")); });

  auto onRequest = [&](const char* type, auto handle) {
    on(type, [handle](const Json& event) {
      if (Json record = event["friend_request"]; !record.IsNone()) handle(FromJson<FriendRequest>(record));
    });
  };
  onRequest("__received_friend_request", [this](const FriendRequest& request) {
    _received.Put(request);
    ShowAsync(request).Forget();
  });
  onRequest("send_friend_request", [this](const FriendRequest& request) { _sent.Put(request); });
  onRequest("reject_friend_request", [this](const FriendRequest& request) { _received.Put(request); });
  onRequest("accept_friend_request", [this](const FriendRequest& request) {
    if (request.FriendInfo.Id != 0) _friends.Put(request.FriendInfo);
    _received.Put(request);
  });
}

Task<> FriendManager::ShowAsync(FriendRequest request) {
  co_await _runner.OnceThereAsync();
  using Panel = FriendRequestPreviewPanel;
  auto fill = [request](Panel& panel) { panel.Construct(request); };
  co_await _objects.ShowCoveringTaskAsync<Panel>(Panel::prefab, fill, net::SystemStatus::Type::None);
}

bool FriendManager::IsAsked(int64_t userId) const {
  return std::ranges::any_of(_sent.Current(), [userId](const FriendRequest& each) {
    return each.FriendInfo.Id == userId && each.IsPending();
  });
}

// Only its event makes it ready: an answer without it is a failure.
Task<> FriendManager::LoadAsync() { co_await _service.GetFriendInfo(LoadCallbacks()); }

// What the player does is answered, what others do comes by itself, and the later of the two may be the older
// one. Then both lists are asked for, and likewise where those that are on their way may be older.
void FriendManager::NoteChange() {
  if (!_changed.Take() || _changed.IsUnclear() || Fetching().Current() == Fetch::Running) AskAgain();
}

void FriendManager::SyncFriends(const Json& event) { FillIfGiven(_friends, event["friends"]); }

void FriendManager::SyncFriendRequest(const Json& event) {
  FillIfGiven(_received, event["received_friend_requests"]);
  FillIfGiven(_sent, event["sent_friend_requests"]);
}

}  // namespace tidewheel::social
