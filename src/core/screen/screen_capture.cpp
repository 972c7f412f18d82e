/*
 * Takes pictures by drawing the stage anew and reading the pixels back, from the display or from a
 * target lent to a camera. A part is cut from a picture of the whole screen.
 */
#include "core/screen/screen_capture.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/touch/input.h"
#include "engine/draw/render_target.h"
#include "engine/task/waits.h"
#include "engine/ui/stage.h"

namespace tidewheel::core {
namespace {

void MakeOpaque(Pixels& picture) {
  // Every fourth byte is the alpha of a pixel; what was drawn half transparent would otherwise
  // stay so in the picture.
  for (size_t i = 3; i < picture.rgba.size(); i += 4) picture.rgba[i] = 255;
}

}  // namespace

Task<Pixels> CaptureScreenAsync() {
  co_await EndOfFrame();
  Stage::Get().Draw();  // on the screen, the frame is gone already
  Pixels screen = Input::Get().GetDisplay().Read();
  MakeOpaque(screen);
  co_return screen;
}

Task<Pixels> CaptureByRectAsync(Rect part) {
  Pixels screen = co_await CaptureScreenAsync();
  auto within = [](float place, int size) {
    // Edges are rounded, then kept on the screen, so a part that reaches beyond it gives a smaller
    // picture, or an empty one. With x -10 and width 50, columns 0 to 39 are left.
    return std::clamp(static_cast<int>(std::lround(place)), 0, size);
  };
  int left = within(part.x, screen.width), right = within(part.x + part.width, screen.width);
  int bottom = within(part.y, screen.height), top = within(part.y + part.height, screen.height);
  Pixels cut{right - left, top - bottom, {}};
  // Rows are stored from the top, but the part is measured from the bottom: on a screen 720 high,
  // a part from 100 to 300 takes rows 420 to 619.
  for (int row = screen.height - top; row < screen.height - bottom; ++row) {
    auto begin = screen.rgba.begin() + (ptrdiff_t{row} * screen.width + left) * 4;
    cut.rgba.insert(cut.rgba.end(), begin, begin + ptrdiff_t{cut.width} * 4);
  }
  co_return cut;
}

Pixels CaptureCamera(Camera& camera, int width, int height) {
  auto target = std::make_shared<RenderTarget>(width, height);
  auto before = camera.GetTarget();
  camera.SetTarget(target);
  Stage::Get().Draw();
  // The camera gets its former target back before anything else is drawn; the picture stays in the
  // one held here.
  camera.SetTarget(before);
  Pixels picture = target->Read();
  MakeOpaque(picture);
  return picture;
}

}  // namespace tidewheel::core
