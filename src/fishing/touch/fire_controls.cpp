/*
 * Turns touches into calls on MobileInterface, which passes them on to the gun of seat 0. CanFire
 * keeps the finger that came first and follows it alone until it lifts. The two score buttons hold
 * no state: they read the present score, step it with After() and write it back.
 */
#include "fishing/touch/fire_controls.h"

#include "engine/base/log.h"
#include "fishing/game/game_main.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

namespace {

constexpr float lowestAim = -340;  // below that lie the seat's own controls
constexpr int64_t highestFireScore = 1000;

}  // namespace

void CanFire::PointerPressed(const PointerEvent& event) {
  if (_finger) return;
  _finger = event.finger;
  Aim(event.screen);  // now: the gun may fire before this has its next update
  if (!Game().IsPlayable()) LogWarning("CanFire", "LayerSorter.CanvasCount > 1");
  MobileInterface::Player_StartFire();  // the gun itself waits until it may
}

void CanFire::PointerReleased(const PointerEvent& event) {
  if (_finger != event.finger) return;
  _finger.reset();
  MobileInterface::Player_StopFire();
}

void CanFire::Dragged(const PointerEvent& event) {
  if (_finger == event.finger) Aim(event.screen);
}

void CanFire::Aim(Vector2 screen) const {
  const Vector2 point = FishCmera->GetView().ToWorld(screen).XY();
  // A point below the limit leaves the gun at its last angle; it doesn't stop the fire.
  if (point.y >= lowestAim) MobileInterface::Player_Aim(point);
}

// The step is that of the range being entered: 9 gives 10, 10 gives 20, 100 gives 200. 1000 would
// give 1100, which is too high, and so begins again at 1.
int64_t UpFire::After(int64_t score) {
  const int64_t next = score + (score < 10 ? 1 : score < 100 ? 10 : 100);
  return next > highestFireScore ? 1 : next;
}

// Undoes UpFire. The limits belong to the lower range here, hence <= where that has <: 10 gives 9
// and 100 gives 90. From 1 it goes round to 1000.
int64_t DownFire::After(int64_t score) {
  return score == 1 ? highestFireScore : score - (score <= 10 ? 1 : score <= 100 ? 10 : 100);
}

void UpFire::PointerPressed(const PointerEvent&) {
  MobileInterface::SetPlayerFireScore(After(MobileInterface::GetPlayerFireScore()));
}

void DownFire::PointerPressed(const PointerEvent&) {
  MobileInterface::SetPlayerFireScore(After(MobileInterface::GetPlayerFireScore()));
}

}  // namespace tidewheel::fishing
