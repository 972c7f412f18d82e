#pragma once

#include "engine/platform/preferences.h"

namespace tidewheel::core {

// What makes the handset vibrate.
class IVibrator {
 public:
  virtual ~IVibrator() = default;
  virtual void Vibrate() = 0;
};

// For machines that can't, and for tests.
class SimulatedVibrator : public IVibrator, public Scoped {
 public:
  void Vibrate() override { ++times; }
  int times = 0;
};

// Vibration, under the player's switch, which is kept from run to run.
class VibrateManager : public Scoped {
 public:
  VibrateManager(Preferences& preferences, IVibrator& vibrator)
      : _preferences(preferences), _vibrator(vibrator) {}

  bool IsEnabled() const { return _preferences.GetInteger(key, 1) != 0; }
  void SetIsEnabled(bool enabled) {
    _preferences.SetInteger(key, enabled);
    _preferences.Save();
  }
  void Vibrate() {
    if (IsEnabled()) _vibrator.Vibrate();
  }

 private:
  static constexpr const char* key = "MobilePhoneVibrate";

  Preferences& _preferences;
  IVibrator& _vibrator;
};

}  // namespace tidewheel::core
