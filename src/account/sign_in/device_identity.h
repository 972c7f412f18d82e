#pragma once

#include <string>

#include "engine/inject/container.h"
#include "engine/platform/preferences.h"
#include "engine/platform/secrets.h"

namespace tidewheel::account {

// What the server knows this device by. Whoever has it can sign in as the owner of a device account.
class DeviceIdentity : public Scoped {
 public:
  DeviceIdentity(Preferences& preferences, Lazy<Secrets> secrets)
      : _preferences(preferences), _secrets(std::move(secrets)) {}

  // For the next request. Never empty.
  std::string DeviceId();
  // The next DeviceId is a new one, and only that: a tester's way to sign up as somebody new.
  void CreateMockDeviceId();

 private:
  Preferences& _preferences;
  Lazy<Secrets> _secrets;
};

}  // namespace tidewheel::account
