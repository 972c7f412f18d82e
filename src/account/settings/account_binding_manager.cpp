/*
 * Leads every way of binding, and logging out, to the same end: the account for the next login is
 * stored and the game reboots. The Bind methods get a token or check what was typed, tell the
 * player if that fails, and otherwise pass a store function to RebootAsync, which calls it only
 * once he has agreed. OpenWindow keeps its task in _choice, by which a reminder knows that the
 * window is still there.
 */
#include "account/settings/account_binding_manager.h"

#include "account/settings/account_binding_window.h"
#include "core/helper.h"
#include "core/text/localize_manager.h"
#include "core/text/text_length.h"

namespace tidewheel::account {
namespace {

using core::Localized;

constexpr int shortestPassword = 6;

// Something, an @, and something.
bool IsAddress(std::string_view address) {
  // The search begins at index 1, so an @ at the very front doesn't count. "a@b" passes; "@b" and
  // an empty address give npos, and in "a@" nothing follows, as at + 1 equals the size of 2.
  size_t at = address.find('@', 1);
  return at != address.npos && at + 1 < address.size();
}

}  // namespace

void AccountBindingManager::Initialize() {
  if (_settings.useFacebook) _facebook.Initialize();
  if (_settings.useWeChat) _wechat.RegisterApp();
  _events.KeepForScene("binding_notifications");
}

void AccountBindingManager::RemindWhile(const Scoped& entrance) {
  _events.Register("binding_notifications", {entrance, [this] {
                                               // Asked when the reminder arrives, not when the
                                               // entrance registers. While _choice runs, the window
                                               // is up already and isn't opened a second time.
                                               const bool isGuest = _player.UserType() == UserType::Device;
                                               if (isGuest && !_choice.IsRunning()) OpenWindow();
                                             }});
}

void AccountBindingManager::OpenWindow() { _choice = _objects.ShowOnlyTaskAsync<AccountBindingWindow>(); }

Task<> AccountBindingManager::BindFb() {
  if (!_facebook.IsInitialized()) {
    // Begins again without waiting for the result: this attempt ends with the message, and a later
    // one may find the SDK ready.
    _facebook.Initialize();
    co_return Tell("facebook_init_fail", Localized("recheck_network"));
  }
  auto login = co_await _facebook.LogInAsync({"public_profile", "email"});
  // A token settles it. Without one, a cancelled login comes before an error, and an answer that
  // has neither is told as unknown.
  if (!login.accessToken.empty()) {
    co_await RebootAsync([=, this] { _accounts.SetLastUserTypeFacebook(login.accessToken); });
  } else if (login.isCancelled) {
    Tell("fb_login_cancelled", Localized("fb_login_cancelled_description"));
  } else if (login.error.empty()) {
    Tell("unknown_fb_login_issue", Localized("unknown_fb_login_issue_description"));
  } else {
    Tell("fb_login_error_title", Localized("fb_login_error_description") + core::ParseError(login.error));
  }
}

Task<> AccountBindingManager::BindWeChat() {
  if (!_wechat.IsWechatInstalled()) {
    co_return Tell("WECHAT_NOT_INSTALLED", Localized("please_install_first"));
  }
  shell::SignInAnswer answer = co_await _wechat.SendAuthRequestAsync();
  if (!answer.isGranted) co_return Tell("wechat_fail", "...");
  co_await RebootAsync([=, this] { _accounts.SetLastUserTypeWeChat(answer.text); });
}

Task<> AccountBindingManager::BindApple() {
  shell::SignInAnswer answer = co_await _apple.LoginAsync();
  if (!answer.isGranted) co_return Tell("apple_fail", Localized("apple_fail_description"));
  co_await RebootAsync([=, this] { _accounts.SetLastUserTypeApple(answer.text); });
}

// Both strings are taken by value, because the coroutine still needs them after the dialog, when
// the caller's may have gone.
Task<> AccountBindingManager::BindEmail(std::string address, std::string password) {
  // The limit itself is allowed: a length of 5 is refused, 6 passes.
  if (!IsAddress(address) || core::Utf16Length(password) < shortestPassword) {
    co_return _dialogs.CreateOk(Localized("非法邮箱或密码，密码至少为6个字符，请重新输入"));
  }
  co_await RebootAsync([=, this] { _accounts.SetLastUserTypeEmail(address, password); });
}

Task<> AccountBindingManager::Logout() {
  // No coroutine itself, it hands on the task of RebootAsync, which holds the store function by
  // value for as long as it runs.
  return RebootAsync([this] { _accounts.SetLastUserTypeDevice(); });
}

Task<> AccountBindingManager::RebootAsync(std::function<void()> store) {
  bool isAgreed = co_await _dialogs.CreateOkCancelAsync(Localized("reboot_title"),
                                                        Localized("reboot_description_setting"));
  if (!isAgreed) co_return;
  // Has to come before the reboot, since the login after it goes by what is stored. A player who
  // refuses keeps his old account, as nothing has been written yet.
  store();
  _scenes.Reboot();
}

void AccountBindingManager::Tell(const char* title, const std::string& message) {
  _dialogs.CreateOk(Localized(title), message, {});
}

}  // namespace tidewheel::account
