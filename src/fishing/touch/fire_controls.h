#pragma once

#include "engine/controls/touch/pointer.h"
#include "engine/ui/cameras/camera.h"

namespace tidewheel::fishing {

// The sea under the finger: the gun aims there, and fires as long as that is down. Others that come
// meanwhile do nothing.
class CanFire : public Component, public IPointerPress, public IPointerDrag {
 private:
  void PointerPressed(const PointerEvent& event) override;
  void PointerReleased(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;
  void Aim(Vector2 screen) const;

  Ref<Camera> FishCmera;
  std::optional<int> _finger;

  BOOST_DESCRIBE_CLASS(CanFire, (Component), (), (), (FishCmera))
};

// These two step the score of a shot round and round: 1, 2, … 10, 20, … 100, 200, … 1000.
class UpFire : public Component, public IPointerPress {
 public:
  static int64_t After(int64_t score);

 private:
  void PointerPressed(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(UpFire, (Component), (), (), ())
};

class DownFire : public Component, public IPointerPress {
 public:
  static int64_t After(int64_t score);

 private:
  void PointerPressed(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(DownFire, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
