/*
 * Shows the sign-in through one shared text, and turns what the player does into tasks for the
 * presenter. SetText opens each new state: it cancels the loading animation and the wait for a tap
 * before it writes, so the two never compete for the text. Whatever starts one of them must
 * therefore call SetText first and not afterwards.
 */
#include "account/sign_in/login_view.h"

#include <fmt/format.h>

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "shell/dialogs/open_page.h"

namespace tidewheel::account {

void LoginView::SetText(const std::string& value) {
  _loading.Cancel();
  _tap.Cancel();
  text->SetText(value);
}

void LoginView::ShowLoading() {
  SetText("");
  _loading = AnimateLoadingAsync();
}

// The text keeps its length.
Task<> LoginView::AnimateLoadingAsync() {
  std::string loading = core::Localized("loading");
  // Without "..." in the translation `find` gives npos, and the minimum puts the dots at the end.
  // `shown` runs 1, 2, 3, 1, with spaces filling up to three characters. The loop writes to `text`
  // itself, since SetText would cancel this very task.
  size_t dots = std::min(loading.find("..."), loading.size());
  for (int shown = 1;; shown = shown % 3 + 1) {
    std::string now = loading;
    now.replace(dots, 3, std::string(shown, '.') + std::string(3 - shown, ' '));
    text->SetText(now);
    co_await Seconds(1);
  }
}

Task<> LoginView::DownloadAssets(std::vector<std::string> names) {
  co_await _resources->DownloadDependenciesAsync(std::move(names), *this);
  ShowLoading();
}

void LoginView::OnStartDownload(size_t index, size_t count) {
  SetText(fmt::format("{}{}/{}", core::Localized("update"), index + 1, count));
  // Sets the slider back before it is shown; the "0.00%" that this writes is cleared again by the
  // next line.
  OnProgress(0);
  progressText->SetText("");
  progressSlider->GetObject().SetActive(true);
}

void LoginView::OnProgress(float part) {
  progressSlider->SetValue(part);
  progressText->SetText(fmt::format("{:.2f}%", part * 100));
}

void LoginView::OnDownloadCompleted() { progressSlider->GetObject().SetActive(false); }

bool LoginView::TakeTap() {
  // Asked before the event is raised, because raising it can end `_tap`, and the answer would then
  // be no.
  const bool isAsked = _tap.IsRunning();
  _tapped.Raise();
  return isAsked;
}

Task<> LoginView::TapAsync() {
  // Nobody waits for `_tapped` yet, so a tap within this time is lost.
  co_await Seconds(0.5);
  co_await _tapped.First();
}

Task<> LoginView::ShowServerMsg(std::string message) {
  SetActive(true);
  SetText(message);
  _tap = TapAsync();
  return _tap;
}

Task<> LoginView::NetworkErrorEnsureRetry() { return ShowServerMsg(core::Localized("network_error_retry")); }

void LoginView::ShowBlacklistUser(const BlacklistUserData& data) {
  SetActive(true);
  SetText(data.content + "\n" + data.email);
  core::SetOnClickListener(text->GetObject().GetOrAdd<Button>(), [this, data] {
    shell::OpenEmail(*_dialogs, data.email, "blacklist user", "device ID:" + _device->Fingerprint());
  });
}

Task<std::string> LoginView::ShowSelectAvatar() {
  SetActive(true);
  SetText("");
  Ref<AvatarChooserWindow> window = World::Get().Copy(*avatarChooserWindow, avatarChooserWindowParent.Get());
  Completion<std::string> chosen;
  window->OnAvatarChosen = [chosen](std::string avatar) { chosen.Set(std::move(avatar)); };
  std::string avatar = co_await chosen.GetTask();
  SetText(core::Localized("new_user_sign_up"));
  window->GetObject().Destroy();
  co_return avatar;
}

Task<std::optional<net::ServerInfo>> LoginView::ShowSelectServer(net::ServerListInfo list,
                                                                 std::optional<net::ServerInfo> last) {
  SetActive(true);
  SetText("");
  return selectServer->ChooseAsync(std::move(list), std::move(last));
}

void LoginView::SetActive(bool active) { content->SetActive(active); }

void LoginView::Destroy() {
  if (&World::Get().ActiveScene() != GetObject().GetScene()) GetObject().Destroy();
}

}  // namespace tidewheel::account
