#pragma once

#include "account/user_type.h"
#include "engine/stream/property.h"
#include "net/calls/event_queue_http_client.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"

namespace tidewheel::account {

// Who the player is. Empty until the server has told.
class CurrentUserInfo : public Scoped {
 public:
  CurrentUserInfo(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  int64_t Id() const { return _data.id; }
  const std::string& UuId() const { return _data.uuid; }
  const std::string& Nationality() const { return _data.nationality; }
  const std::string& Email() const { return _data.email; }
  account::UserType UserType() const;
  const ReadOnlyProperty<std::string>& Avatar() const { return _avatar; }
  const ReadOnlyProperty<std::string>& Nickname() const { return _nickname; }
  const ReadOnlyProperty<std::string>& Slogan() const { return _slogan; }

  Property<int> SubscribeLevel;

  // Ask the server to change parts of the profile, and tell whether it has. The changes come by events.
  Task<bool> UpdateProfile(WebFields parameters, bool isAsked = true);
  Task<bool> UpdateLocale(std::string languageCode);

 private:
  struct SyncData {
    int64_t id = 0;
    std::string uuid, avatar, nickname, nationality, slogan, user_type, email;

    BOOST_DESCRIBE_CLASS(SyncData, (), (id, uuid, avatar, nickname, nationality, slogan, user_type, email),
                         (), ())
  };

  net::EventQueueHttpClient& _httpClient;
  net::Newest _told;
  SyncData _data;
  Property<std::string> _avatar, _nickname, _slogan;
};

}  // namespace tidewheel::account
