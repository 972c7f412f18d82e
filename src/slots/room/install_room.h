#pragma once

#include "engine/inject/container.h"
#include "engine/object/context.h"
#include "engine/object/object.h"

namespace tidewheel::slots {

// In the scene of a game that is played with others: binds the room's requests and the game's channel. The
// game session is for the scene to bind.
class MultiplePlayerGameInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override;

 private:
  bool shouldCreateMyself = false;  // the scene has a CurrentPlayerController, and the player an avatar

  BOOST_DESCRIBE_CLASS(MultiplePlayerGameInstaller, (Component), (), (), (shouldCreateMyself))
};

void AddRoomTypes(Types& types);

}  // namespace tidewheel::slots
