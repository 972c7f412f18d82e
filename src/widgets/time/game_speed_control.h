#pragma once

#include "engine/object/component.h"

namespace tidewheel::widgets {

// Lets developers see the game faster, slower or standing still: by F9, F7 and F8, or by buttons that the
// scene links. The keys do nothing where no information is logged, as with players.
class GameSpeedControl : public Component {
 public:
  void SpeedUp();  // up to 8 times
  void SpeedDown();
  void PauseOrPlay();

 private:
  void Update() override;

  BOOST_DESCRIBE_CLASS(GameSpeedControl, (Component), (SpeedUp, SpeedDown, PauseOrPlay), (), ())
};

}  // namespace tidewheel::widgets
