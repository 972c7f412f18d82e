#pragma once

#include "core/localized_components.h"
#include "engine/inject/injected.h"
#include "net/confirm_info_data_source.h"
#include "net/event_queue_http_client.h"
#include "net/server_settings.h"

namespace tidewheel::shell {

// Signs the player in as the owner of this device when its scene opens, and goes when the server has shown
// the first scene. Whatever comes in place of that, the player can try again.
class SignIn : public Component {
 public:
  void TryLogin();

 private:
  void Started() override { TryLogin(); }
  void OfferRetry(const char* why);

  Ref<Object> retry;
  Ref<core::LocalizedText> message;  // why
  Injected<net::IEventQueueHttpClient> _httpClient;
  Injected<net::ServerSettings> _serverSettings;
  Injected<net::ConfirmInfoDataSource> _confirmInfos;

  BOOST_DESCRIBE_CLASS(SignIn, (Component), (TryLogin), (),
                       (retry, message, _httpClient, _serverSettings, _confirmInfos))
};

}  // namespace tidewheel::shell
