#pragma once

#include "engine/object/scene_event.h"
#include "engine/ui/cameras/camera.h"

namespace tidewheel::core {

// Keeps all of the game's frame in the view of a camera, whatever the screen's shape.
class CameraFovAdjuster : public Component {
 public:
  SceneEvent<float>& OnOrthographicSizeChanged() { return sizeChanged; }

 private:
  void Enabled() override;
  void Disabled() override { _changes.End(); }

  Ref<Camera> _camera;  // none: the one beside it
  SceneEvent<float> sizeChanged;
  Subscription _changes;

  BOOST_DESCRIBE_CLASS(CameraFovAdjuster, (Component), (), (), (_camera, sizeChanged))
};

// The same for a game that is only played lying.
class AspectRatio : public CameraFovAdjuster {
 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(AspectRatio, (CameraFovAdjuster), (), (), ())
};

// Lets the camera beside it show so many times what a fitted one does.
class CameraFovFollower : public Component {
 public:
  float FovScale = 1;

 private:
  void LateUpdate() override;

  BOOST_DESCRIBE_CLASS(CameraFovFollower, (Component), (FovScale), (), ())
};

}  // namespace tidewheel::core
