#pragma once

#include <vector>

#include "engine/ui/layout/arranger.h"
#include "engine/ui/layout/aspect_fit.h"

// Components of scenes that are shown lying and standing.
namespace tidewheel::core {

// What its scene allows.
class ScreenOrientationSetter : public Component {
 private:
  void Created() override;

  bool landscape = false, portrait = false;

  BOOST_DESCRIBE_CLASS(ScreenOrientationSetter, (Component), (), (), (landscape, portrait))
};

// Base of those that follow the screen as the player holds it.
class OrientationFollower : public Component {
 protected:
  void Enabled() override;
  void Disabled() override { _changes.End(); }
  virtual void Adjust(bool isLandscape) = 0;

 private:
  Subscription _changes;

  BOOST_DESCRIBE_CLASS(OrientationFollower, (Component), (), (), ())
};

// Of the AspectFit beside it.
class HVSetter_AspectRatio : public OrientationFollower {
 private:
  void Adjust(bool isLandscape) override;

  float ratioH = 16 / 9.f, ratioV = 9 / 16.f;

  BOOST_DESCRIBE_CLASS(HVSetter_AspectRatio, (OrientationFollower), (), (), (ratioH, ratioV))
};

class HVSetter_LocalRotaion : public OrientationFollower {
 private:
  void Adjust(bool isLandscape) override;

  Vector3 rotaionH, rotaionV{0, 0, -90};

  BOOST_DESCRIBE_CLASS(HVSetter_LocalRotaion, (OrientationFollower), (), (), (rotaionH, rotaionV))
};

class HVSetter_Active : public OrientationFollower {
 private:
  void Adjust(bool isLandscape) override;

  std::vector<Ref<Object>> landscapeObjects, portraitObjects;

  BOOST_DESCRIBE_CLASS(HVSetter_Active, (OrientationFollower), (), (), (landscapeObjects, portraitObjects))
};

// Fills the parent with what was made for a lying screen: on a standing one, by turning it.
class HVSetter_Parent_Rect_Anchor : public Arranger {
 public:
  void Arrange(Axis) override;

 private:
  BOOST_DESCRIBE_CLASS(HVSetter_Parent_Rect_Anchor, (Arranger), (), (), ())
};

// Base of those that follow what the game is laid out for.
class LayoutFollower : public Component {
 protected:
  void Started() override;
  virtual void Adjust(bool isPortrait) = 0;

 private:
  BOOST_DESCRIBE_CLASS(LayoutFollower, (Component), (), (), ())
};

// Stands at one place of the world, or the other.
class ViewReposition : public LayoutFollower {
 protected:
  void Created() override;
  void Adjust(bool isPortrait) override;

  Vector3 LandscapePosition{0, 0, -10}, PortraitPosition{30, 0, -10};
  float LandscapeScale = 1, PortraitScale = 0.57f;  // of the scale that the scene gives it

 private:
  Vector3 _originScale;

  BOOST_DESCRIBE_CLASS(ViewReposition, (LayoutFollower), (),
                       (LandscapePosition, PortraitPosition, LandscapeScale, PortraitScale), ())
};
class CameraReposition : public ViewReposition {
 public:
  CameraReposition() {
    LandscapePosition = {0, 0, 0};
    PortraitPosition = {30, 0, 0};
    PortraitScale = 1;
  }
  BOOST_DESCRIBE_CLASS(CameraReposition, (ViewReposition), (), (), ())
};

// Four masks around the frame of the game, which cover what lies outside of it.
class ScreenHiderV3 : public LayoutFollower {
 private:
  void Adjust(bool isPortrait) override;

  Ref<Object> _leftMask, _rightMask, _topMask, _bottomMask;

  BOOST_DESCRIBE_CLASS(ScreenHiderV3, (LayoutFollower), (), (),
                       (_leftMask, _rightMask, _topMask, _bottomMask))
};

// Shows its cover when the game starts, on the layer "Screen".
class ScreenHider : public Component {
 private:
  void Started() override;

  Ref<Object> blackHider;

  BOOST_DESCRIBE_CLASS(ScreenHider, (Component), (), (), (blackHider))
};

}  // namespace tidewheel::core
