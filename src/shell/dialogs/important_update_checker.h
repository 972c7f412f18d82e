#pragma once

#include "engine/inject/injected.h"
#include "engine/platform/preferences.h"
#include "shell/app_info.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::shell {

// Shows what the player must know of this version of the app, at each start until he has closed it.
class ImportantUpdateChecker : public Component {
 private:
  void Started() override { CheckAsync().Forget(); }
  Task<> CheckAsync();

  std::string window;  // its template, with a CloseAble
  Injected<GameObjectFactory> _objects;
  Injected<Preferences> _preferences;
  Injected<AppInfo> _app;

  BOOST_DESCRIBE_CLASS(ImportantUpdateChecker, (Component), (), (), (window, _objects, _preferences, _app))
};

}  // namespace tidewheel::shell
