#include "shell/sign_in.h"

#include "core/localize_manager.h"
#include "core/utils.h"
#include "engine/object/world.h"

namespace tidewheel::shell {

void SignIn::TryLogin() {
  retry->SetActive(false);
  _httpClient->SetApiVersion(_serverSettings->ApiVersion());
  _httpClient->SetUrlBase(_serverSettings->Url());
  _confirmInfos->SetServer(_serverSettings->Url());
  auto offerRetry = [this] { OfferRetry("unknown_error"); };
  auto callbacks = net::RunFromServerCallbacks()
                       .OverrideErrorHandle([this] { OfferRetry("network_not_reachable_description"); })
                       .OnFailed(offerRetry)
                       .OnSucceededEventsCompleted(offerRetry)
                       .OnFinish("load_scene", [this] {
                         // When the scene can't be had, this one stays.
                         if (&World::Get().ActiveScene() != GetObject().GetScene()) GetObject().Destroy();
                       });
  _httpClient
      ->RunFromServerAsync({.api = "session",
                            .httpMethod = "POST",
                            .parameters = {{"locale", core::Utils::LocalizeManager().CurrentLanguageCode()},
                                           {"type", "device"},
                                           {"pending_confirm_infos", _confirmInfos->GetPendingInfoJson()}}},
                           callbacks)
      .Forget();
}

void SignIn::OfferRetry(const char* why) {
  message->SetTerm(why);
  retry->SetActive(true);
}

}  // namespace tidewheel::shell
