/*
 * Ties the switches for sound, vibration and broadcasts to their settings: each starts with the
 * present state and then passes on its changes.
 */
#include "account/settings/settings_window.h"

#include "core/scene/scene_objects.h"
#include "core/sound/vibrate_manager.h"
#include "core/utils.h"
#include "engine/controls/toggle.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::account {

void SettingsWindow::Created() {
  auto& audio = core::Utils::AudioManager();
  Add("Sound", audio.IsEnabled(), [&audio](bool isOn) { audio.SetIsEnabled(isOn); });
  auto& vibration = core::Utils::VibrateManager();
  Add("Vibrate", vibration.IsEnabled(), [&vibration](bool isOn) { vibration.SetIsEnabled(isOn); });
  // Sets both kinds, but shows the state of the user's alone.
  Add("Broadcast", _broadcasts->UserBroadcastEnabled(), [this](bool isOn) {
    _broadcasts->SetUserBroadcastEnabled(isOn);
    _broadcasts->SetSystemBroadcastEnabled(isOn);
  });
}

void SettingsWindow::Add(const std::string& setting, bool isOn, std::function<void(bool)> set) {
  auto* toggle = core::GetAt<Toggle>(*itemRoot, setting + "/Switch");
  // A layout without this switch just goes without the setting.
  if (!toggle) return;
  // Before subscribing, so that this first status isn't passed to set.
  toggle->SetStatus(isOn);
  toggle->ValueChanged().Subscribe(std::move(set)).EndWith(*this);
}

}  // namespace tidewheel::account
