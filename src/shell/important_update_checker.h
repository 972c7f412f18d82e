#pragma once

#include "engine/platform/preferences.h"
#include "shell/app_info.h"
#include "shell/game_object_factory.h"

namespace tidewheel::shell {

// Shows what the player must know of this version of the app, at each start until he has closed it.
class ImportantUpdateChecker : public Scoped, public IInitializable {
 public:
  ImportantUpdateChecker(GameObjectFactory& objects, Preferences& preferences, const AppInfo& app)
      : _objects(objects), _preferences(preferences), _key("__ImportantUpdateAccept_" + app.Version) {}

  void Initialize() override { CheckAsync().Forget(); }

 private:
  Task<> CheckAsync();

  GameObjectFactory& _objects;
  Preferences& _preferences;
  std::string _key;
};

}  // namespace tidewheel::shell
