#pragma once

#include "engine/platform/preferences.h"

namespace tidewheel::account {

// Which of the messages to all players this one wants to see. Kept from run to run.
class BroadcastSettings : public Scoped {
 public:
  explicit BroadcastSettings(Preferences& preferences) : _preferences(preferences) {}

  // Those that players write.
  bool UserBroadcastEnabled() const { return _preferences.GetInteger(userKey, 1) != 0; }
  void SetUserBroadcastEnabled(bool enabled) { _preferences.SetInteger(userKey, enabled); }
  // Those of the house.
  bool SystemBroadcastEnabled() const { return _preferences.GetInteger(systemKey, 1) != 0; }
  void SetSystemBroadcastEnabled(bool enabled) { _preferences.SetInteger(systemKey, enabled); }

 private:
  static constexpr const char *userKey = "user_broadcast_enabled", *systemKey = "system_broadcast_enabled";

  Preferences& _preferences;
};

}  // namespace tidewheel::account
