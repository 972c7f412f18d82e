#pragma once

#include <string>
#include <vector>

#include "engine/task/task.h"

// Signing in with the account of another service, through its app or the phone's own sign-in.
namespace tidewheel::shell {

struct SignInAnswer {
  bool isGranted = false;
  std::string text;  // what the game server takes as a proof, or what went wrong
};

// WeChat's library for phones.
class IWechatPlugin {
 public:
  virtual ~IWechatPlugin() = default;
  virtual bool IsWechatInstalled() const = 0;
  virtual void RegisterApp(const std::string& appId) = 0;
  virtual Task<SignInAnswer> SendAuthRequestAsync() = 0;
};

struct WechatSettings {
  std::string appId;  // as which WeChat knows the game
};

class WechatBridge : public Scoped {
 public:
  WechatBridge(IWechatPlugin& plugin, const WechatSettings& settings)
      : _plugin(plugin), _settings(settings) {}

  bool IsWechatInstalled() const { return _plugin.IsWechatInstalled(); }
  // Before the first request.
  void RegisterApp();
  // Ends when the player has answered there. A request that is still open ends as cancelled.
  Task<SignInAnswer> SendAuthRequestAsync();

 private:
  Task<SignInAnswer> AskAsync();

  IWechatPlugin& _plugin;
  const WechatSettings& _settings;
  Task<SignInAnswer> _request;
};

// Facebook's library for phones.
class IFacebookSdk {
 public:
  virtual ~IFacebookSdk() = default;
  // Before the first request. It takes its time, and may fail.
  virtual void Initialize() = 0;
  virtual bool IsInitialized() const = 0;
  struct FacebookLogin {
    std::string accessToken;  // empty: the player isn't signed in there
    bool isCancelled = false;
    std::string error;
  };
  // Ends when the player has answered there.
  virtual Task<FacebookLogin> LogInAsync(std::vector<std::string> readPermissions) = 0;
};

// The sign-in of Apple's phones.
class IAppleSignIn {
 public:
  virtual ~IAppleSignIn() = default;
  virtual bool IsOnThisPhone() const = 0;
  enum class CredentialState { Revoked, Authorized, NotFound };
  struct Login {
    CredentialState state = CredentialState::NotFound;
    std::string identityToken;
  };
  // Fails when the phone reports an error.
  virtual Task<Login> LoginAsync() = 0;
};

class SignWithAppleBridge : public Scoped {
 public:
  explicit SignWithAppleBridge(IAppleSignIn& signIn) : _signIn(signIn) {}

  bool IsOnThisPhone() const { return _signIn.IsOnThisPhone(); }
  Task<SignInAnswer> LoginAsync();

 private:
  IAppleSignIn& _signIn;
};

}  // namespace tidewheel::shell
