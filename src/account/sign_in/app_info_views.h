#pragma once

#include "account/current_user.h"
#include "account/sign_in/device_identity.h"
#include "engine/controls/touch/pointer.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "net/server_settings.h"
#include "shell/app_info.h"

// What testers and the customer service ask players for.
namespace tidewheel::account {

// The build of the game.
class Version : public Component {
 private:
  void Created() override;

  Ref<Text> text;
  Injected<shell::AppInfo> _app;

  BOOST_DESCRIBE_CLASS(Version, (Component), (), (), (text, _app))
};

// The player, the build and the region.
class AppInfoView : public Component {
 private:
  void Created() override;
  void Write();

  Ref<Text> text;
  Injected<shell::AppInfo> _app;
  Injected<CurrentUser> _currentUser;
  Injected<net::ServerSettings> _serverSettings;

  BOOST_DESCRIBE_CLASS(AppInfoView, (Component), (), (), (text, _app, _currentUser, _serverSettings))
};

// For testers: so many quick taps on its object, and the next sign-in is that of a new device. Taps for which
// the screen asks are only answers to it.
class MockDeviceIdTrigger : public Component, public IPointerClick {
 public:
  void PointerClicked(const PointerEvent&) override;

 private:
  Task<> ForgetSoonAsync();

  int clickCount = 10;
  float interval = 2;  // seconds, the longest between two taps
  Injected<DeviceIdentity> _device;
  int _clicks = 0;
  Task<> _forgetting;

  BOOST_DESCRIBE_CLASS(MockDeviceIdTrigger, (Component), (), (), (clickCount, interval, _device))
};

}  // namespace tidewheel::account
