#pragma once

#include <map>
#include <variant>

#include "core/data/fresh_values.h"
#include "engine/stream/subject.h"
#include "net/calls/user_api.h"

namespace tidewheel::account {

using net::UserInfo;

// Somebody of the customer service.
struct CustomerServiceInfo {
  int64_t id = 0;
  std::string nickname, avatar, nationality;
  std::string wechat_account, fb_account, qq_account;
  bool is_vip = false;  // helps VIP players
};
BOOST_DESCRIBE_STRUCT(CustomerServiceInfo, (),
                      (id, nickname, avatar, nationality, wechat_account, fb_account, qq_account, is_vip))

// What the game knows of other players. It asks the server only for what it hasn't got.
class UserDataSource : public Scoped {
 public:
  UserDataSource(net::EventQueueHttpClient& httpClient, net::UserApi& api, net::EventHandleMethodMap& events);

  using Profile = std::variant<UserInfo, CustomerServiceInfo>;
  // All that others may see of a player, up to two minutes old. None when the server gives none; the player
  // has been told why.
  Task<std::optional<Profile>> GetUserAsync(int64_t userId, CancelToken token = {});

  // Brief ones. None when they can't be had now: ask again later. Those who ask for the same player at once
  // share one request, which goes on when some of them no longer wait.
  Task<std::optional<UserInfo>> GetBriefInfoAsync(std::string uuid);
  // With one request for all that are missing; these come last.
  Task<std::optional<std::vector<UserInfo>>> GetBriefInfosAsync(std::vector<std::string> uuids);

  // The uuid of somebody who may be told of otherwise now, for who shows him.
  const Stream<std::string>& Changed() const { return _changed; }

  // What a player thinks of the help that he got. When the server refuses it, neither runs: it says why.
  void SendComment(int64_t serviceId, int stars, std::string comment, Handler<void()> onSucceeded,
                   Handler<void()> onError);
  // Gives away what is the player's own, and tells whether the server has done it.
  Task<bool> SendCoin(int64_t receiverId, int64_t coins);
  Task<bool> SendGem(int64_t receiverId, int64_t gems);

 private:
  const UserInfo* Find(const std::string& uuid) const;
  Task<std::optional<UserInfo>> RequestBriefInfoAsync(std::string uuid);
  Task<bool> Transfer(int64_t receiverId, const char* what, int64_t amount);

  net::EventQueueHttpClient& _httpClient;
  net::UserApi& _api;
  Owned<core::FreshValues<int64_t, UserInfo>> _users{std::in_place, 120};
  std::map<std::string, UserInfo> _briefUsers;
  Subject<std::string> _changed;
  std::map<std::string, Task<std::optional<UserInfo>>> _requests;  // the last for each brief one
};

}  // namespace tidewheel::account
