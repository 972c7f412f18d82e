#pragma once

#include "engine/inject/container.h"
#include "engine/object/context.h"
#include "engine/object/object.h"

namespace tidewheel::slots {

// Binds the small pipeline, which shares no class with the main one: a result is a list of events and is not
// rescaled, and a confirmation names only the bets. See SpinManagerV2.
class SlotsGameCommonInstallerV2 : public Component, public Installer {
 public:
  void Install(Container& scene) override;

  BOOST_DESCRIBE_CLASS(SlotsGameCommonInstallerV2, (Component), (), (), ())
};

void AddSmallSpinTypes(Types& types);

}  // namespace tidewheel::slots
