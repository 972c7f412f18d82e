#pragma once

#include "engine/platform/preferences.h"
#include "net/events/event_handle_method_map.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::shell {

// Asks the player to rate the app in its store whenever the server wants that, until he has gone there once.
class RateManager : public Scoped {
 public:
  RateManager(net::EventHandleMethodMap& events, GameObjectFactory& objects, Preferences& preferences);

  bool HasRate() const;
  void SetHasRate();

 private:
  Preferences& _preferences;
};

}  // namespace tidewheel::shell
