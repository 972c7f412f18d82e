#pragma once

#include "engine/controls/dropdown.h"
#include "engine/controls/switch.h"

namespace tidewheel::core {

// Shows on the text beside it how many frames a second there are, while the player wants to know.
class FpsView : public Component {
 private:
  void Created() override;
  void Update() override;
  void Show(bool enabled);

  float fpsMeasurePeriod = 0.5f;
  int _frames = 0;
  double _begun = 0;

  BOOST_DESCRIBE_CLASS(FpsView, (Component), (), (), (fpsMeasurePeriod))
};

// Lets the player set both.
class FpsSettingView : public Component {
 private:
  void Started() override;

  Ref<Switch> sw;
  Ref<Dropdown> targetFps;  // its options are numbers

  BOOST_DESCRIBE_CLASS(FpsSettingView, (Component), (), (), (sw, targetFps))
};

}  // namespace tidewheel::core
