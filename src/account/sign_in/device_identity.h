#pragma once

#include <string>

#include "engine/inject/container.h"
#include "engine/platform/folder.h"
#include "engine/platform/preferences.h"
#include "engine/platform/secrets.h"

namespace tidewheel::account {

// What the server knows this device by. Whoever has it can sign in as the owner of a device account, so it is
// random, and only the player can read it.
//
// It lies in a file, which is there while the keyring is locked, and among the secrets, which outlive the
// file; where these have another one, that counts.
class DeviceIdentity : public Scoped {
 public:
  DeviceIdentity(const AppFolders& folders, Preferences& preferences, Lazy<Secrets> secrets)
      : _folder(folders.data), _preferences(preferences), _secrets(std::move(secrets)) {}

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
  void Find();

  const Folder _folder;
  Preferences& _preferences;
  Lazy<Secrets> _secrets;
  std::string _id;
  bool _isMock = false;
};

}  // namespace tidewheel::account
