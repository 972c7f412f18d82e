/*
 * Plays the motions of a menu forwards and backwards in turn, passing over taps within
 * IntervalTime of the last one that counted.
 */
#include "fishing/menus/menu_pieces.h"

#include "engine/task/loop.h"

namespace tidewheel::fishing {

void control_down::PointerClicked(const PointerEvent&) {
  if (Time::Now() < _readyAt) return;
  _readyAt = Time::Now() + IntervalTime;
  auto play = [this](const auto& motions) {
    for (const auto& motion : motions) ON ? motion->Play() : motion->rePlay();
  };
  play(move);
  play(zoom);
  ON = !ON;
}

}  // namespace tidewheel::fishing
