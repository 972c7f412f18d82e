/*
 * Keeps the frame rate and the display switch in the preferences and passes changes on: the rate
 * to the engine's clock, the switch to its observers.
 */
#include "core/screen/fps_setting.h"

#include <algorithm>

#include "engine/task/loop.h"

namespace tidewheel::core {
namespace {

constexpr const char *enableKey = "__fps_is_enable", *targetKey = "__target_fps";

}  // namespace

FpsSetting::FpsSetting(Preferences& preferences)
    : _preferences(preferences), _isEnable(preferences.GetInteger(enableKey) == 1) {}

void FpsSetting::Init() { Time::SetTargetFrameRate(TargetFps()); }

int FpsSetting::TargetFps() const {
  // 60 where nothing is stored. It is clamped in 64 bits, before the cast: a stored 5000 gives
  // 1000, and 0 gives 1.
  return static_cast<int>(std::clamp<int64_t>(_preferences.GetInteger(targetKey, 60), 1, 1000));
}

void FpsSetting::SetTargetFps(int frames) {
  _preferences.SetInteger(targetKey, frames);
  // The number is stored as given; Init reads it back through TargetFps, which clamps it.
  Init();
}

void FpsSetting::SetIsEnable(bool enabled) {
  _preferences.SetInteger(enableKey, enabled);
  _isEnable.Set(enabled);
}

}  // namespace tidewheel::core
