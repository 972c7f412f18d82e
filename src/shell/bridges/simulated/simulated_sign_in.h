#pragma once

#include <fmt/format.h>

#include <optional>
#include <random>
#include <stdexcept>

#include "engine/json/record.h"
#include "engine/platform/preferences.h"
#include "engine/task/waits.h"
#include "shell/bridges/social_sign_in.h"

namespace tidewheel::shell {

// Accounts of other services, for machines without their apps. Each device has a user of its own there.
class SimulatedSignIn : public IWechatPlugin, public IFacebookSdk, public IAppleSignIn, public Scoped {
 public:
  explicit SimulatedSignIn(Preferences& preferences) : _preferences(preferences) {}

  // How the player answers from now on.
  struct Manner {
    bool isInstalled = true, isGranted = true;
    std::optional<std::string> proof;  // of which user, also one of another device
    std::string error;                 // what Facebook says went wrong
    bool isIphone = false;             // only these have Apple's
  };
  void Set(Manner manner) { _manner = std::move(manner); }

  bool IsWechatInstalled() const override { return _manner.isInstalled; }
  void RegisterApp(const std::string&) override {}
  Task<SignInAnswer> SendAuthRequestAsync() override {
    co_await Seconds(1);
    if (!_manner.isGranted) co_return {.text = "refused"};
    co_return {.isGranted = true, .text = Proof()};
  }
  void Initialize() override {}
  bool IsInitialized() const override { return _manner.isInstalled; }
  Task<FacebookLogin> LogInAsync(std::vector<std::string>) override {
    co_await Seconds(1);
    if (!_manner.error.empty()) co_return {.error = _manner.error};
    if (!_manner.isGranted) co_return {.isCancelled = true};
    co_return {.accessToken = Proof()};
  }
  bool IsOnThisPhone() const override { return _manner.isIphone; }
  Task<Login> LoginAsync() override {
    co_await Seconds(1);
    if (!_manner.isInstalled) throw std::runtime_error("this phone has no sign-in");
    if (!_manner.isGranted) co_return {};
    co_return {CredentialState::Authorized, Proof()};
  }

 private:
  std::string Proof() {
    constexpr const char* own = "____simulated_user";
    if (_manner.proof) return *_manner.proof;
    std::random_device random;
    if (!_preferences.Has(own))
      _preferences.SetText(own, fmt::format("user {:08x}{:08x}", random(), random()));
    return _preferences.GetText(own);
  }

  Preferences& _preferences;
  Manner _manner;
};
BOOST_DESCRIBE_STRUCT(SimulatedSignIn::Manner, (), (isInstalled, isGranted, proof, error, isIphone))

}  // namespace tidewheel::shell
