/*
 * Brings the answers of WeChat and of Apple's sign-in into one form, a SignInAnswer with either
 * the proof or a short reason.
 */
#include "shell/bridges/social_sign_in.h"

#include "engine/base/log.h"

namespace tidewheel::shell {

void WechatBridge::RegisterApp() {
  if (!_settings.appId.empty()) _plugin.RegisterApp(_settings.appId);
}

Task<SignInAnswer> WechatBridge::SendAuthRequestAsync() {
  // The task is kept so that the next call can cancel it, which leaves one request open at a time.
  _request.Cancel();
  return _request = AskAsync();
}

Task<SignInAnswer> WechatBridge::AskAsync() {
  SignInAnswer answer = co_await _plugin.SendAuthRequestAsync();
  if (!answer.isGranted) LogWarning("WechatBridge", "no authorisation: {}", answer.text);
  co_return answer;
}

Task<SignInAnswer> SignWithAppleBridge::LoginAsync() {
  try {
    IAppleSignIn::Login login = co_await _signIn.LoginAsync();
    // A login without a token counts as "failed", while an exception from the phone is logged and
    // becomes "error", so callers needn't catch it.
    if (login.state == IAppleSignIn::CredentialState::NotFound || login.identityToken.empty()) {
      co_return {.text = "failed"};
    }
    co_return {.isGranted = true, .text = login.identityToken};
  } catch (const std::exception& error) {
    LogWarning("SignWithAppleBridge", "{}", error.what());
  }
  co_return {.text = "error"};
}

}  // namespace tidewheel::shell
