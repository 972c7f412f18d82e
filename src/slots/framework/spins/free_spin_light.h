#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// Tells the animator beside it whether free spins run, as its value "free": so a title changes its light.
class FreeSpinLight : public Component {
 private:
  void Started() override;

  Injected<GameDataSource> _dataSource;

  BOOST_DESCRIBE_CLASS(FreeSpinLight, (Component), (), (), (_dataSource))
};

}  // namespace tidewheel::slots
