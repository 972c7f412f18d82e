#pragma once

#include "cabinet/io/touch_frame.h"
#include "engine/ui/cameras/camera.h"

namespace tidewheel::cabinet {

// Draws the rays of the touch frame beside it, and for half a second a cursor with their numbers where it was
// touched.
class InfraedRayTest : public Component {
 private:
  void Created() override;
  void Started() override { GenerateAdjustFrame(); }
  void Update() override;
  void GenerateAdjustFrame();
  void AddRay(Vector2 from, Vector2 to);
  void HandleTouchScreen(float x, float y);

  Ref<Object> Prefab_HitCurosr;
  Ref<Camera> cam;

  Ref<ArcadeIO_InfraedRayTalm> _frame;
  Ref<Object> _cursor;
  double _cursorLeft = 0;  // seconds

  BOOST_DESCRIBE_CLASS(InfraedRayTest, (Component), (), (), (Prefab_HitCurosr, cam))
};

// The buttons for the commands of the touch frame beside it.
class TouchFrameButtons : public Component {
 private:
  void Panel() override;

  BOOST_DESCRIBE_CLASS(TouchFrameButtons, (Component), (), (), ())
};

}  // namespace tidewheel::cabinet
