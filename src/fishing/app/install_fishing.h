#pragma once

#include "engine/object/context.h"
#include "engine/object/object.h"

namespace tidewheel::fishing {

// Binds what the game's scene needs in the app.
class FishingGameInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override;

  BOOST_DESCRIBE_CLASS(FishingGameInstaller, (Component), (), (), ())
};

// Lets scenes name the components of this folder.
void AddBridgeTypes(Types& types);

}  // namespace tidewheel::fishing
