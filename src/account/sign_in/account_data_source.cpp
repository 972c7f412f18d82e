/*
 * Keeps how the player last signed in and what proves it, picks the server, and posts his login or
 * sign-up. CheckRegionAsync() or SetServer() gives the address and the house; Key() builds storage
 * names from these two, so they must be set before a sign-in is read or stored. TryLogin() then
 * sends the proof and the device's facts through Post(), as SignUp() does without the proof. When
 * his profile arrives, the constructor's handler notes who he is.
 */
#include "account/sign_in/account_data_source.h"

#include <fmt/format.h>

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <cmath>

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/platform/own_key.h"
#include "engine/task/loop.h"
#include "net/calls/server_calls.h"

namespace tidewheel::account {
namespace {

// Apart from serverName these are endings that Key() puts behind an address or a house. Renaming
// one would leave what is stored under the old name unread.
constexpr const char *userType = "__last_user_type", *fbToken = "fb_token", *weChatCode = "wechat_code",
                     *appleToken = "apple_id_token", *emailAddress = "account_email",
                     *emailPassword = "account_password", *serverName = "__last_server_name";

struct ProfileData {
  int64_t id = 0;
};
BOOST_DESCRIBE_STRUCT(ProfileData, (), (id))

std::string Lower(std::string_view text) {
  std::string lower(text);
  // tolower is undefined for a negative char, hence the cast.
  for (char& c : lower) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return lower;
}

// These names are stored, and sent in lower case: WeChat goes out as "wechat". Renaming an
// enumerator changes both.
std::string NameOf(UserType type) { return boost::describe::enum_to_string(type, ""); }

// "1.2.3" is 10203.
std::string VersionNumber(const std::string& version) {
  // For "1.2.3" the second part starts at 2 and the third at 4; stoi stops at a dot, so "2.3"
  // gives 2, padded to "02". Two dots are expected, and later parts below 100 to fit two digits.
  size_t second = version.find('.') + 1, third = version.find('.', second) + 1;
  return fmt::format("{}{:02}{:02}", version.substr(0, second - 1), std::stoi(version.substr(second)),
                     std::stoi(version.substr(third)));
}

}  // namespace

AccountDataSource::AccountDataSource(net::EventQueueHttpClient& httpClient,
                                     net::ServerSettings& serverSettings, const LoginSettings& loginSettings,
                                     net::ConfirmInfoDataSource& confirmInfos, DeviceIdentity& device,
                                     const DeviceFacts& deviceFacts, const shell::AppInfo& app,
                                     Preferences& preferences, Lazy<Secrets> secrets,
                                     net::EventHandleMethodMap& events)
    : _httpClient(httpClient),
      _serverSettings(serverSettings),
      _loginSettings(loginSettings),
      _confirmInfos(confirmInfos),
      _device(device),
      _deviceFacts(deviceFacts),
      _app(app),
      _preferences(preferences),
      _secrets(std::move(secrets)) {
  // Before others hear who he is: what they keep of him goes by this.
  auto note = [this](const ProfileData& data) {
    SetPlayer(_preferences, fmt::format("{}/{}", _house, data.id), fmt::format("{}/{}", Address(), data.id));
  };
  events.AddOnStart("sync_self_profile", {*this, note});
}

// What he has already where the house sends him comes before what is kept for the house. What proves who he
// is doesn't go from an encrypted line to an open one.
std::string AccountDataSource::Key(const char* name) const {
  // With an https house and an http address, keys start with the address, so a token kept for the
  // house isn't found. The choice doesn't depend on the name, so type, email address and secrets
  // stay together.
  const bool isExposed = _house.starts_with("https:") && !Address().starts_with("https:");
  return (isExposed || _preferences.Has(Address() + userType) ? Address() : _house) + name;
}

UserType AccountDataSource::LastUserType() const {
  std::string name = Lower(_preferences.GetText(Key(userType)));
  for (UserType type : {UserType::Facebook, UserType::Apple, UserType::WeChat, UserType::Email}) {
    if (Lower(NameOf(type)) == name) return type;
  }
  // Nothing stored, or a name unlike the four above, counts as Device.
  return UserType::Device;
}

std::string AccountDataSource::FbToken() const { return Secret(fbToken); }
std::string AccountDataSource::WeChatCode() const { return Secret(weChatCode); }
std::string AccountDataSource::AppleToken() const { return Secret(appleToken); }
std::string AccountDataSource::EmailAddress() const { return _preferences.GetText(Key(emailAddress)); }
std::string AccountDataSource::EmailPassword() const { return Secret(emailPassword); }

void AccountDataSource::SetLastUserType(UserType type) {
  _preferences.SetText(Key(userType), NameOf(type));
  // Also saves what callers changed in the preferences before, so they make those changes first.
  _preferences.Save();
}

void AccountDataSource::SetLastUserTypeDevice() {
  _preferences.Delete(Key(emailAddress));
  SetLastUserType(UserType::Device);
  // Not waited for: with Device as the type, Proof() uses none of these.
  for (const char* each : {fbToken, weChatCode, appleToken, emailPassword})
    _secrets->DeleteAsync(Key(each)).Forget();
}

void AccountDataSource::SetLastUserTypeFacebook(const std::string& token) {
  _secrets->SetAsync(Key(fbToken), token).Forget();
  SetLastUserType(UserType::Facebook);
}

void AccountDataSource::SetLastUserTypeApple(const std::string& token) {
  _secrets->SetAsync(Key(appleToken), token).Forget();
  SetLastUserType(UserType::Apple);
}

void AccountDataSource::SetLastUserTypeWeChat(const std::string& code) {
  _secrets->SetAsync(Key(weChatCode), code).Forget();
  SetLastUserType(UserType::WeChat);
}

void AccountDataSource::SetLastUserTypeEmail(const std::string& address, const std::string& password) {
  _secrets->SetAsync(Key(emailPassword), password).Forget();
  _preferences.SetText(Key(emailAddress), address);
  SetLastUserType(UserType::Email);
}

std::string AccountDataSource::LastSelectServerName() const { return _preferences.GetText(serverName); }

Task<> AccountDataSource::CheckRegionAsync() {
  co_await _serverSettings.CheckRegionAsync();
  _httpClient.SetApiVersion(_serverSettings.ApiVersion());
  SetUrlBase(_serverSettings.Url());
  _house = _serverSettings.Name();
}

Task<std::optional<net::ServerListInfo>> AccountDataSource::GetServersAsync() {
  net::RunFromServerRequest request{
      .api = "/session",
      .parameters = {{"locale", core::Utils::LocalizeManager().CurrentLanguageCode()},
                     {"device_id", _device.DeviceId()}},
      .isBusy = false,
      .tellsOfRefusal = true};  // also when he tries again
  try {
    // Awaited inside the try, since a returned task would fail outside it. Only unreadable JSON
    // becomes nullopt; other errors go on to the caller.
    co_return co_await net::GetObjectAsync<net::ServerListInfo>(_httpClient, request, false);
  } catch (const JsonError& error) {
    LogError("AccountDataSource", "the list of servers can't be read: {}", error.what());
    co_return std::nullopt;
  }
}

void AccountDataSource::SetServer(const net::ServerInfo& server) {
  // The address is the one for the current region, while the house is looked up by the listed url,
  // whatever the region.
  SetUrlBase(server.UrlFor(_serverSettings.CurrentRegion()));
  _house = _serverSettings.NameOf(server.url);
  _preferences.SetText(serverName, server.name);
}

// No fields means that nothing has to be proved; a field with an empty value means that something
// is missing. With useFacebook off, a Facebook login thus goes out with its type but no token.
WebFields AccountDataSource::Proof() const {
  switch (SignInType()) {
    case UserType::Device:
      return {};
    case UserType::Facebook:
      return _loginSettings.useFacebook ? WebFields{{"access_token", FbToken()}} : WebFields();
    case UserType::Apple:
      return {{"id_token", AppleToken()}};
    case UserType::WeChat:
      return _loginSettings.useWeChat ? WebFields{{"code", WeChatCode()}} : WebFields();
    case UserType::Email:
      return {{"email", EmailAddress()}, {"password", EmailPassword()}};
  }
  return {};
}

bool AccountDataSource::LacksProof() const {
  // An email address without a password gives true; Device, with no fields, gives false.
  return std::ranges::any_of(Proof(), [](const auto& field) { return field.second.empty(); });
}

Task<bool> AccountDataSource::TryLogin(net::RunFromServerCallbacks callbacks) {
  _confirmInfos.SetServer(Address());
  // What is pending for the address comes first; only without any is the house's taken.
  if (!_confirmInfos.HasPendingConfirmInfos()) _confirmInfos.SetServer(_house);
  // Done before the check below, so a refused login leaves no earlier player in place either.
  SetPlayer(_preferences, {});
  if (LacksProof()) {
    // This isn't a coroutine, so the answer false needs a task that is already finished. The
    // server isn't asked, and the callbacks go unused.
    Completion<bool> refused;
    refused.Set(false);
    return refused.GetTask();
  }
  WebFields parameters = BaseParameters();
  auto add = [&](const char* name, std::string value) { parameters.emplace_back(name, std::move(value)); };
  add("type", Lower(NameOf(SignInType())));
  add("pending_confirm_infos", _confirmInfos.GetPendingInfoJson());
  if (_loginSettings.checkLoadOtherScene) add("check_load_other_scene", "true");
  std::ranges::move(Proof(), std::back_inserter(parameters));
  return Post("/session", std::move(parameters), std::move(callbacks));
}

Task<bool> AccountDataSource::SignUp(const std::string& avatar, net::RunFromServerCallbacks callbacks) {
  WebFields parameters = BaseParameters();
  parameters.emplace_back("avatar", avatar);
  return Post("/users", std::move(parameters), std::move(callbacks));
}

Task<bool> AccountDataSource::Post(const char* api, WebFields parameters,
                                   net::RunFromServerCallbacks callbacks) {
  // The clock is read before sending: sent at 10.0 and synced at 11.6, the whole way took 1.6,
  // which rounds to 2. The answer alone can't have taken longer, so this bounds its delay.
  auto noteDelay = [sent = Time::Real()] {
    core::Utils::ServerTime().SetLongestDelay(std::llround(Time::Real() - sent));
  };
  // Has to be added before callbacks is moved into the request.
  callbacks.OnFinish("sync_server_time", {*this, noteDelay});
  // Not busy: nothing else can be done meanwhile, and the login screen says how far it is.
  return net::RunFromServer(
             _httpClient,
             {.api = api, .httpMethod = "POST", .parameters = std::move(parameters), .isBusy = false},
             std::move(callbacks))
      .played;
}

WebFields AccountDataSource::BaseParameters() {
  // The version "1.2.3" goes out as "10203"; numbers are turned into text, as the fields hold
  // strings.
  return {{"locale", core::Utils::LocalizeManager().CurrentLanguageCode()},
          {"device_id", _device.DeviceId()},
          {"bundle_id", _app.BundleId},
          {"version", VersionNumber(_app.Version)},
          {"platform", "Android"},  // what servers know the client's API by
          {"device_os", _deviceFacts.os},
          {"device_ram", std::to_string(_deviceFacts.ram)},
          {"device_model", _deviceFacts.model},
          {"device_cpu", _deviceFacts.cpu},
          {"cpu_frequence", std::to_string(_deviceFacts.cpuFrequency)},
          {"git_commit_hash", _app.GitCommitHash}};
}

}  // namespace tidewheel::account
