#pragma once

#include "engine/platform/own_key.h"

namespace tidewheel::account {

// Which of the messages to all players this one wants to see, and what one of his own costs. His choices are
// kept from run to run; all begin switched on.
class BroadcastSettings : public Scoped {
 public:
  explicit BroadcastSettings(Preferences& preferences) : _preferences(preferences) {
    for (const char* key : {userKey, systemKey, costKey}) {
      if (!preferences.Has(key)) preferences.SetInteger(key, 1);
    }
  }

  // Those that players write.
  bool UserBroadcastEnabled() const { return IsOn(userKey); }
  void SetUserBroadcastEnabled(bool enabled) { Set(userKey, enabled); }

  // Those of the house.
  bool SystemBroadcastEnabled() const { return IsOn(systemKey); }
  void SetSystemBroadcastEnabled(bool enabled) { Set(systemKey, enabled); }

  // Whether he is asked before he pays.
  bool NotifyGemCost() const { return IsOn(costKey); }
  void SetNotifyGemCost(bool notify) { Set(costKey, notify); }

  int32_t GemCost = 100;  // until the server has told

 private:
  static constexpr const char *userKey = "user_broadcast_enabled", *systemKey = "system_broadcast_enabled",
                              *costKey = "notify_gem_cost";

  bool IsOn(const char* key) const { return _preferences.GetInteger(OwnKey(_preferences, key), 1) != 0; }
  void Set(const char* key, bool isOn) {
    if (isOn != IsOn(key)) _preferences.SetInteger(OwnKey(_preferences, key), isOn);
  }

  Preferences& _preferences;
};

}  // namespace tidewheel::account
