#pragma once

#include <functional>

#include "engine/task/task.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel::fishing {

// Takes an alpha from 1 down to 0 and back, so many times; with half a dip, it fades out.
Task<> BlinkAsync(float seconds, float dips, std::function<void(float alpha)> set);
// Switches on and then off, each for the interval, so many times.
Task<> FlashAsync(int cycles, float interval, std::function<void(bool isOn)> set);

// Shows and hides a graphic in turn.
class Ef_RendererFlash : public Component {
 public:
  // Unless it flashes already.
  void StartFlash();
  // Leaves it shown.
  void StopFlash();
  bool IsFlashing() const { return _flashing.IsRunning(); }

  float IntervalFlash = 1;
  Ref<Graphic> RendererToFlash;  // none: the first of its object, or below
  bool AutoFlashAtStart = false;
  bool AutoDestroy = false;  // its object goes after eleven cycles

 private:
  void Started() override;
  Task<> KeepFlashingAsync();

  Task<> _flashing;

  BOOST_DESCRIBE_CLASS(Ef_RendererFlash, (Component),
                       (IntervalFlash, RendererToFlash, AutoFlashAtStart, AutoDestroy), (), ())
};

// Its graphic is clear for half a second, and white for half a second.
class GunEff : public Component {
 private:
  void Started() override { KeepFlashingAsync().Forget(); }
  Task<> KeepFlashingAsync();

  BOOST_DESCRIBE_CLASS(GunEff, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
