/*
 * Works out a camera's view anew at each call, in pixels of its target or else of the screen.
 */
#include "engine/ui/cameras/camera.h"

#include "engine/draw/render_target.h"
#include "engine/ui/stage.h"

namespace tidewheel {

View Camera::GetView() const {
  Vector2 whole = Stage::Get().GetScreen().Size().Current();
  if (target) whole = {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
  Rect pixels{part.x * whole.x, part.y * whole.y, part.width * whole.x, part.height * whole.y};
  // The object's scale is left out. A half height of 3.6 on 1600 by 900 pixels gives a half width
  // of 6.4.
  return {Matrix::From(GetObject().Position(), GetObject().Rotation(), {1, 1, 1}),
          {halfHeight * pixels.width / pixels.height, halfHeight},
          pixels,
          eye};
}

}  // namespace tidewheel
