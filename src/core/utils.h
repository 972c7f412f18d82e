#pragma once

#include <string>

#include "engine/inject/container.h"

namespace tidewheel {
class AudioManager;
}

namespace tidewheel::core {

class DeveloperTests;
class FpsSetting;
class LayerSorter;
class LocalizeManager;
class ScreenManager;
class ServerTime;
class SpriteManager;
class VibrateManager;
class WebRequestWrapper;

// The services that all code takes from here, in place of having them injected. One object lives at a time:
// the app makes it, or a test. Each service is made when it is first needed, and outlives reboots.
class Utils {
 public:
  // They are made of what the platform has: a Device, Preferences, an IVibrator, an IWebClient, AppFolders, a
  // Catalog and an IUrlOpener; what is never used may be missing. The AudioManager is the platform's own. The
  // texts of the game lie in <texts>/<language>.
  Utils(Container& platform, std::string texts);
  Utils(const Utils&) = delete;
  ~Utils();

  static core::LocalizeManager& LocalizeManager();
  static tidewheel::AudioManager& AudioManager();
  static core::VibrateManager& VibrateManager();
  static core::SpriteManager& SpriteManager();
  static core::LayerSorter& LayerSorter();
  static core::ServerTime& ServerTime();
  static core::WebRequestWrapper& WebRequestWrapper();
  static core::ScreenManager& ScreenManager();
  static core::FpsSetting& FpsSetting();
  static core::DeveloperTests& DeveloperTests();

  // Has all of these, and what they are made of: the parent of the app's container.
  static Container& Services();

 private:
  Container _services;
};

}  // namespace tidewheel::core
