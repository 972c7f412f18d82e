#pragma once

#include "engine/controls/touch/pointer.h"
#include "fishing/effects/menu_motions.h"

namespace tidewheel::fishing {

// Each tap opens a menu, or closes it again.
class control_down : public Component, public IPointerClick {
 private:
  void PointerClicked(const PointerEvent& event) override;

  bool ON = true;  // the next tap opens
  std::vector<Ref<Move_UP>> move;
  std::vector<Ref<Chain_zoom>> zoom;
  float IntervalTime = 0.7f;  // taps that come sooner don't count
  double _readyAt = 0;

  BOOST_DESCRIBE_CLASS(control_down, (Component), (), (), (ON, move, zoom, IntervalTime))
};

// Drops into its place, and springs back a little.
class back_board : public MenuMotion {
 private:
  void Started() override { Play(); }
  Phase Rise() const override { return {-215, 0.5f}; }
  Phase Settle() const override { return {-20, 0.1f}; }

  BOOST_DESCRIBE_CLASS(back_board, (MenuMotion), (), (), ())
};

}  // namespace tidewheel::fishing
