#pragma once

#include "engine/ui/cameras/camera.h"

namespace tidewheel {

// Gives the camera beside it a shape of its own: it draws as large as fits into the middle of the screen, and
// so shows the same in any window.
class CameraAspect : public Component {
 public:
  // Its width divided by its height.
  void SetAspect(float value);

 private:
  void Enabled() override;
  void Disabled() override { _resized.End(); }
  void Fit();

  float aspect = 16.f / 9;
  Subscription _resized;

  BOOST_DESCRIBE_CLASS(CameraAspect, (Component), (), (), (aspect))
};

}  // namespace tidewheel
