#pragma once

#include <string>

#include "account/sign_in/device_facts.h"
#include "engine/inject/container.h"
#include "engine/platform/preferences.h"
#include "engine/platform/secrets.h"

namespace tidewheel::account {

// What the server knows this device by. Whoever has it can sign in as the owner of a device account.
//
// The first one is kept among the secrets, and stays when the system is installed anew.
class DeviceIdentity : public Scoped {
 public:
  DeviceIdentity(const DeviceFacts& facts, Preferences& preferences, Lazy<Secrets> secrets)
      : _facts(facts), _preferences(preferences), _secrets(std::move(secrets)) {}

  // Never empty, and the same until the game starts anew.
  std::string DeviceId();
  // By this the server finds the device, and nobody can sign in with it.
  std::string Fingerprint();
  // To be awaited first, for the id may lie in the player's keyring. Gives whether the next start will have
  // the same: false when it can't be kept; the next call tries again.
  Task<bool> KeepAsync();

  // The next request begins a sign-in as a device that the server has never seen: for testers. It is over
  // when the game starts anew.
  void CreateMockDeviceId();

 private:
  const DeviceFacts& _facts;
  Preferences& _preferences;
  Lazy<Secrets> _secrets;
  std::string _id;
  bool _isKept = true;
};

}  // namespace tidewheel::account
