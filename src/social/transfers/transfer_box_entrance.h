#pragma once

#include "account/people/profile_parts.h"
#include "engine/platform/preferences.h"
#include "social/transfers/transfer_box_window.h"

namespace tidewheel::social {

// The button on a profile that leads to a transfer, for those whose VIP grade allows one. Each new right is
// explained once.
class TransferBoxEntrance : public Component, public account::IProfilePart {
 public:
  void SetUser(const net::UserInfo& user) override { _receiver = user; }

 private:
  void Started() override;
  Task<> OpenAsync(net::UserInfo receiver);

  Ref<Button> entrance;
  Injected<TransferSettings> _settings;
  Injected<account::CurrentUser> _user;
  Injected<Preferences> _preferences;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<shell::GameObjectFactory> _objects;
  std::optional<net::UserInfo> _receiver;

  BOOST_DESCRIBE_CLASS(TransferBoxEntrance, (Component), (), (),
                       (entrance, _settings, _user, _preferences, _dialogs, _objects))
};

}  // namespace tidewheel::social
