#pragma once

#include "engine/platform/preferences.h"
#include "engine/stream/property.h"

namespace tidewheel::core {

// How many frames a second the game aims at, and whether it shows how many there are. Kept from run to run.
class FpsSetting : public Scoped {
 public:
  explicit FpsSetting(Preferences& preferences);

  // At the start of the app: from then on it aims at what was set.
  void Init();
  int TargetFps() const;
  void SetTargetFps(int frames);

  bool IsEnable() const { return _isEnable.Current(); }
  void SetIsEnable(bool enabled);
  Stream<bool> IsEnableObservable() const { return _isEnable.Values(); }

 private:
  Preferences& _preferences;
  Property<bool> _isEnable;
};

}  // namespace tidewheel::core
