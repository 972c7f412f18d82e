#pragma once

#include <optional>
#include <string>

#include "account/sign_in/device_facts.h"
#include "account/sign_in/device_identity.h"
#include "account/sign_in/login_settings.h"
#include "account/user_type.h"
#include "engine/inject/container.h"
#include "engine/platform/secrets.h"
#include "net/calls/event_queue_http_client.h"
#include "net/server_settings.h"
#include "net/session/confirm_info_data_source.h"
#include "shell/app_info.h"

namespace tidewheel::account {

// Remembers how the player signs in, and sends the requests that this takes.
//
// What is remembered counts for the server that he has chosen, also where that sends him on: each has its
// own. The next login uses it, so whoever changes it reboots the game.
class AccountDataSource : public Scoped {
 public:
  AccountDataSource(net::EventQueueHttpClient& httpClient, net::ServerSettings& serverSettings,
                    const LoginSettings& loginSettings, net::ConfirmInfoDataSource& confirmInfos,
                    DeviceIdentity& device, const DeviceFacts& deviceFacts, const shell::AppInfo& app,
                    Preferences& preferences, Lazy<Secrets> secrets, net::EventHandleMethodMap& events);

  // Device, unless something else was stored.
  UserType LastUserType() const;
  std::string FbToken() const;
  std::string WeChatCode() const;
  std::string AppleToken() const;
  std::string EmailAddress() const;
  std::string EmailPassword() const;
  // Each is kept when it returns. Device forgets the account that was signed in before.
  void SetLastUserTypeDevice();
  void SetLastUserTypeFacebook(const std::string& token);
  void SetLastUserTypeApple(const std::string& token);
  void SetLastUserTypeWeChat(const std::string& code);
  void SetLastUserTypeEmail(const std::string& address, const std::string& password);
  // Signs in by the device alone until the game starts anew; what is kept stays.
  void PlayAsGuest() { _isGuest = true; }
  // What the next login uses.
  UserType SignInType() const { return _isGuest ? UserType::Device : LastUserType(); }
  // Whether his login needs a proof of who he is that can't be had: the keyring may be locked.
  bool LacksProof() const;

  // The name of the server that the player chose last, whatever server that was.
  std::string LastSelectServerName() const;

  // Finds out the region, and takes the server that the game has for it.
  Task<> CheckRegionAsync();
  // None when the list can't be had.
  Task<std::optional<net::ServerListInfo>> GetServersAsync();
  // Takes this one from now on, and remembers its name.
  void SetServer(const net::ServerInfo& server);
  // That server is at this address from now on.
  void SetUrlBase(const std::string& url) { _httpClient.SetUrlBase(url); }

  // Both return at once; the callbacks tell how it goes. Without proof, nobody is asked, and a login ends as
  // refused. An avatar is named by its key.
  Task<bool> TryLogin(net::RunFromServerCallbacks callbacks);
  Task<bool> SignUp(const std::string& avatar, net::RunFromServerCallbacks callbacks);

 private:
  const std::string& Address() const { return _serverSettings.NameOf(_httpClient.GetUrlBase()); }
  std::string Key(const char* name) const;
  std::string Secret(const char* name) const { return _secrets->Get(Key(name)); }
  void SetLastUserType(UserType type);
  WebFields Proof() const;
  WebFields BaseParameters();
  Task<bool> Post(const char* api, WebFields parameters, net::RunFromServerCallbacks callbacks);

  net::EventQueueHttpClient& _httpClient;
  net::ServerSettings& _serverSettings;
  const LoginSettings& _loginSettings;
  net::ConfirmInfoDataSource& _confirmInfos;
  DeviceIdentity& _device;
  const DeviceFacts& _deviceFacts;
  const shell::AppInfo& _app;
  Preferences& _preferences;
  Lazy<Secrets> _secrets;
  bool _isGuest = false;
  std::string _house;  // the chosen server's name, from each region and wherever it sends him
};

}  // namespace tidewheel::account
