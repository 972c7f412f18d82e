#include "account/current_user_info.h"

#include "engine/base/log.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {

CurrentUserInfo::CurrentUserInfo(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("sync_self_profile", {*this, [this](const SyncData& data) {
                                          if (!_told.Take()) return;
                                          _data = data;
                                          _avatar.Set(data.avatar);
                                          _nickname.Set(data.nickname);
                                          _slogan.Set(data.slogan);
                                        }});
}

account::UserType CurrentUserInfo::UserType() const {
  static constexpr struct {
    std::string_view name;
    account::UserType type;
  } types[] = {{"NewUser", account::UserType::Device},    {"DeviceUser", account::UserType::Device},
               {"FbUser", account::UserType::Facebook},   {"AppleUser", account::UserType::Apple},
               {"WeChatUser", account::UserType::WeChat}, {"EmailUser", account::UserType::Email}};
  for (const auto& each : types) {
    if (each.name == _data.user_type) return each.type;
  }
  LogWarning("CurrentUserInfo", "unexpected user type {}", _data.user_type);
  return account::UserType::Device;
}

Task<bool> CurrentUserInfo::UpdateProfile(WebFields parameters, bool isAsked) {
  return net::RunFromServer(_httpClient,
                            {.api = fmt::format("/users/{}", Id()),
                             .httpMethod = "PUT",
                             .parameters = std::move(parameters),
                             .isBusy = isAsked},
                            net::Quietly(!isAsked))
      .played;
}

// The game tells it by itself: what becomes of it is no business of the player's.
Task<bool> CurrentUserInfo::UpdateLocale(std::string languageCode) {
  return UpdateProfile({{"locale", std::move(languageCode)}}, false);
}

}  // namespace tidewheel::account
