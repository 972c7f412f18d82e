#pragma once

#include <string>

#include "account/sign_in/device_facts.h"
#include "engine/inject/container.h"
#include "engine/platform/preferences.h"
#include "engine/platform/secrets.h"

namespace tidewheel::account {

// What the server knows this device by. Whoever has it can sign in as the owner of a device account.
class DeviceIdentity : public Scoped {
 public:
  DeviceIdentity(const DeviceFacts& facts, Preferences& preferences, Lazy<Secrets> secrets)
      : _facts(facts), _preferences(preferences), _secrets(std::move(secrets)) {}

  // Never empty, and the same until the game starts anew.
  std::string DeviceId();
  // The next request begins a sign-in as a device that the server has never seen: for testers. It is over
  // when the game starts anew.
  void CreateMockDeviceId();

 private:
  std::string OwnId();

  const DeviceFacts& _facts;
  Preferences& _preferences;
  Lazy<Secrets> _secrets;
  std::string _id;
};

}  // namespace tidewheel::account
