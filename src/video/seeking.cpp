/*
 * Winds a film by dragging: the latest movement gives the direction, the distance from the press
 * gives the speed.
 */
#include "video/seeking.h"

#include "engine/ui/stage.h"

namespace tidewheel::video {

void SwapHelper::PointerPressed(const PointerEvent& event) {
  _beforeX = event.screen.x;
  _sampledAt = Time::Real();
}

void SwapHelper::PointerReleased(const PointerEvent&) {
  if (video->IsRunning()) video->Play();
}

void SwapHelper::Dragged(const PointerEvent& event) {
  const float x = event.screen.x, lately = x - _beforeX;
  if (Time::Real() - _sampledAt > 0.1) PointerPressed(event);
  video->Pause();
  if (lately == 0) return;
  const float part = std::abs(x - event.pressed.x) / Stage::Get().GetScreen().Size().Current().x;
  // A quarter of the screen's width from the press, one event winds by an eighth of the film.
  video->Seek(video->Position() + video->Duration() * part * (lately > 0 ? 0.5 : -0.5));
}

}  // namespace tidewheel::video
