/*
 * Keeps what the server tells of other players in two caches: full infos by id, which go stale
 * after 120 seconds, and brief ones by uuid, which stay until replaced or erased. Both are filled
 * by events that the server sends as well as by answers to requests, and lookups try them before
 * asking. Changes to the brief cache that come by event are announced by uuid, so that views can
 * look the player up again. Comments and gifts go straight to the server and leave the caches
 * alone.
 */
#include "account/people/user_data_source.h"

#include <algorithm>

#include "engine/base/log.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {
namespace {

struct UserInfosData {
  std::vector<UserInfo> infos;
};
BOOST_DESCRIBE_STRUCT(UserInfosData, (), (infos))

}  // namespace

UserDataSource::UserDataSource(net::EventQueueHttpClient& httpClient, net::UserApi& api,
                               net::EventHandleMethodMap& events)
    : _httpClient(httpClient), _api(api) {
  events.Register("update_user_infos", {*this, [this](const UserInfosData& data) {
                                          for (const UserInfo& user : data.infos) _users->Keep(user.id, user);
                                        }});
  events.Register("update_brief_user_infos", {*this, [this](const UserInfosData& data) {
                                                for (const UserInfo& user : data.infos) {
                                                  // Stored before it is announced, because a
                                                  // subscriber may look the player up from within Send
                                                  // and would otherwise find the old info.
                                                  _briefUsers[user.uuid] = user;
                                                  _changed.Send(user.uuid);
                                                }
                                              }});
  events.AddOnFinish("sync_self_profile", {*this, [this](const UserInfo& own) {
                                             // The brief copy of the player himself is outdated
                                             // once his own profile has been synced. It is dropped
                                             // rather than rewritten, and announced only if there
                                             // was one.
                                             if (_briefUsers.erase(own.uuid) > 0) _changed.Send(own.uuid);
                                           }});
}

Task<std::optional<UserDataSource::Profile>> UserDataSource::GetUserAsync(int64_t userId, CancelToken token) {
  // A cached info is copied out before the coroutine first waits, so the pointer can't go stale in
  // between.
  if (const UserInfo* known = _users->Find(userId)) {
    LogInfo("UserDataSource", "return cached full info");
    co_return *known;
  }
  // Shared by the callbacks and this coroutine, so the place for the result lives as long as
  // either needs it. It stays empty if neither event comes. Only the player's profile is cached;
  // one of customer service is requested anew each time.
  auto profile = std::make_shared<std::optional<Profile>>();
  auto callbacks = net::RunFromServerCallbacks()
                       .On("set_user_profile",
                           [this, profile](const UserInfo& user) {
                             _users->Keep(user.id, user);
                             *profile = user;
                           })
                       .On("set_customer_service_profile",
                           [profile](const CustomerServiceInfo& service) { *profile = service; });
  co_await net::RunFromServer(_httpClient, {.api = fmt::format("/users/{}", userId), .isBusy = true},
                              callbacks, std::move(token))
      .played;
  co_return *profile;
}

// Full infos are keyed by id, so finding a uuid means going through them all. They win over brief
// ones. The pointer leads into a cache: copy what it points to before waiting or changing the
// caches.
const UserInfo* UserDataSource::Find(const std::string& uuid) const {
  auto user = std::ranges::find(_users->All(), uuid,
                                [](const auto& known) -> const std::string& { return known.second.uuid; });
  if (user != _users->All().end()) return &user->second;
  auto brief = _briefUsers.find(uuid);
  return brief == _briefUsers.end() ? nullptr : &brief->second;
}

Task<std::optional<UserInfo>> UserDataSource::GetBriefInfoAsync(std::string uuid) {
  // The first request for a uuid creates an idle entry. References into a std::map survive later
  // insertions, so this one stays good while other players are added.
  auto& request = _requests[uuid];
  // A running request is handed to everybody who asks. A finished one is started again, and then
  // usually answers from the cache. The uuid can be moved away here, as its entry has already been
  // found.
  if (!request.IsRunning()) request = RequestBriefInfoAsync(std::move(uuid));
  return request;
}

// No list means that no answer could be had, and asking again may help. An empty list is an answer
// without this player, and throws.
Task<std::optional<UserInfo>> UserDataSource::RequestBriefInfoAsync(std::string uuid) {
  auto users = co_await GetBriefInfosAsync({uuid});
  if (!users) co_return std::nullopt;
  if (users->empty()) throw std::runtime_error("the server knows no player " + uuid);
  co_return users->front();
}

// The result doesn't keep the order of the uuids: for a, b and c, with only b missing from the
// caches, it is a, c, b. Match users by uuid, not by position.
Task<std::optional<std::vector<UserInfo>>> UserDataSource::GetBriefInfosAsync(
    std::vector<std::string> uuids) {
  std::vector<UserInfo> users;
  std::vector<std::string> missing;
  for (std::string& uuid : uuids) {
    if (const UserInfo* known = Find(uuid)) {
      users.push_back(*known);
    } else {
      missing.push_back(std::move(uuid));
    }
  }
  if (missing.empty()) co_return users;
  auto answer = co_await _api.GetBriefInfosAsync(std::move(missing));
  // One failed request gives none at all, even for players found in the caches.
  if (!answer) co_return std::nullopt;
  // Of whom the server has told meanwhile, that is newer.
  for (const UserInfo& user : *answer)
    users.push_back(_briefUsers.try_emplace(user.uuid, user).first->second);
  co_return users;
}

void UserDataSource::SendComment(int64_t serviceId, int stars, std::string comment,
                                 Handler<void()> onSucceeded, Handler<void()> onError) {
  net::RunFromServer(_httpClient,
                     {.api = "/comments",
                      .httpMethod = "POST",
                      .parameters = {{"recipient_id", std::to_string(serviceId)},
                                     {"star", std::to_string(stars)},
                                     {"content", std::move(comment)}},
                      .isBusy = true},
                     net::RunFromServerCallbacks()
                         .OnSucceeded(std::move(onSucceeded))
                         .OverrideErrorHandle(std::move(onError)));
}

Task<bool> UserDataSource::SendCoin(int64_t receiverId, int64_t coins) {
  return Transfer(receiverId, "coin", coins);
}
Task<bool> UserDataSource::SendGem(int64_t receiverId, int64_t gems) {
  return Transfer(receiverId, "gems", gems);
}

// The kind of gift is the name of the parameter: SendCoin(7, 500) posts to_id=7 and coin=500,
// SendGem(7, 5) posts to_id=7 and gems=5.
Task<bool> UserDataSource::Transfer(int64_t receiverId, const char* what, int64_t amount) {
  return net::RunFromServer(_httpClient, {.api = "/transfers",
                                          .httpMethod = "POST",
                                          .parameters = {{"to_id", std::to_string(receiverId)},
                                                         {what, std::to_string(amount)}},
                                          .isBusy = true,
                                          .isSentOnce = true})
      .played;
}

}  // namespace tidewheel::account
