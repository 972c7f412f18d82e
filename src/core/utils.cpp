/*
 * Gives code all over the program one set of services. The constructor binds them in a container
 * whose parent is the platform's, and makes that container the current one; each accessor then
 * asks it for its service. Without a living Utils object the accessors throw a logic_error.
 */
#include "core/utils.h"

#include "core/developer_tests.h"
#include "core/pictures/sprite_manager.h"
#include "core/pictures/web_request_wrapper.h"
#include "core/screen/fps_setting.h"
#include "core/screen/layer_sorter.h"
#include "core/screen/screen_manager.h"
#include "core/sound/vibrate_manager.h"
#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::core {
namespace {

Container* current = nullptr;

}  // namespace

Utils::Utils(Container& platform, std::string texts) : _services(&platform) {
  // Inside this class the plain names are those of the static functions, so the types need core::.
  _services.Bind<core::LocalizeManager>();
  _services.Bind<core::VibrateManager>();
  _services.Bind<core::SpriteManager>();
  _services.Bind<core::LayerSorter>();
  _services.Bind<core::ServerTime>();
  _services.Bind<core::WebRequestWrapper>();
  _services.Bind<core::ScreenManager>();
  _services.Bind<core::FpsSetting>();
  _services.Bind<core::DeveloperTests>();
  // Must come before AddTexts, since LocalizeManager() finds the container through current.
  current = &_services;
  LocalizeManager().AddTexts(std::move(texts));
}

// This runs before _services is destroyed, so the services can't reach each other through Utils in
// their own destructors.
Utils::~Utils() { current = nullptr; }

Container& Utils::Services() {
  if (!current) throw std::logic_error("no shared services are there");
  return *current;
}

LocalizeManager& Utils::LocalizeManager() { return Services().Get<core::LocalizeManager>(); }
// Not bound above: it comes from the platform's container.
AudioManager& Utils::AudioManager() { return Services().Get<tidewheel::AudioManager>(); }
VibrateManager& Utils::VibrateManager() { return Services().Get<core::VibrateManager>(); }
SpriteManager& Utils::SpriteManager() { return Services().Get<core::SpriteManager>(); }
LayerSorter& Utils::LayerSorter() { return Services().Get<core::LayerSorter>(); }
ServerTime& Utils::ServerTime() { return Services().Get<core::ServerTime>(); }
WebRequestWrapper& Utils::WebRequestWrapper() { return Services().Get<core::WebRequestWrapper>(); }
ScreenManager& Utils::ScreenManager() { return Services().Get<core::ScreenManager>(); }
FpsSetting& Utils::FpsSetting() { return Services().Get<core::FpsSetting>(); }
DeveloperTests& Utils::DeveloperTests() { return Services().Get<core::DeveloperTests>(); }

}  // namespace tidewheel::core
