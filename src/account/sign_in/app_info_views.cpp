/*
 * Shows the player's id, the build and the region as texts, and counts quick taps that give the
 * next sign-in a mock device id. A tap first stops the countdown of the tap before, then either
 * ends the count or starts a new countdown.
 */
#include "account/sign_in/app_info_views.h"

#include <fmt/format.h>

#include "account/sign_in/login_view.h"
#include "core/sound/vibrate_manager.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::account {

void Version::Created() { text->SetText(_app->VersionWithGit()); }

void AppInfoView::Created() {
  core::Utils::LocalizeManager().CurrentLanguageObservable().Subscribe([this] { Write(); }).EndWith(*this);
}

void AppInfoView::Write() {
  bool isChina = _serverSettings->CurrentRegion() == net::Region::Cn;
  text->SetText(fmt::format("UID: {} | {} | {} ", _currentUser->UserId(),
                            core::Localized("lobby_version", {{"{VERSION}", _app->VersionWithGit()}}),
                            isChina ? "Cn" : "Us"));
}

void MockDeviceIdTrigger::PointerClicked(const PointerEvent&) {
  // Comes before everything else, or the wait begun by an earlier tap could clear the count in the
  // middle of a series.
  _forgetting.Cancel();
  auto* screen = GetObject().GetInParents<LoginView>();
  if (screen && screen->TakeTap()) {
    _clicks = 0;
    return;
  }
  // At the default of 10 the tenth tap triggers, and hiding the object ends the counting.
  if (++_clicks == clickCount) {
    LogInfo("MockDeviceIdTrigger", "mock device id triggered");
    _device->CreateMockDeviceId();
    core::Utils::VibrateManager().Vibrate();
    return GetObject().SetActive(false);
  }
  _forgetting = ForgetSoonAsync();
}

Task<> MockDeviceIdTrigger::ForgetSoonAsync() {
  co_await Seconds(interval);
  _clicks = 0;
}

}  // namespace tidewheel::account
