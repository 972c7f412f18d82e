/*
 * Copies the screen's framebuffer into a smaller or larger target and reads it back through a
 * pixel buffer. Begin queues the scaling and the reading, and Take maps the buffer, which waits if
 * the driver isn't done. There is one buffer, so a copy has to be taken before the next Begin
 * replaces it.
 */
#include "engine/video/screen_copy.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

GLsizeiptr BytesOf(const Texture& picture) { return GLsizeiptr{4} * picture.Width() * picture.Height(); }

}  // namespace

ScreenCopy::ScreenCopy(int width, int height) : _target(width, height) {
  glGenBuffers(1, &_buffer);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, _buffer);
  glBufferData(GL_PIXEL_PACK_BUFFER, BytesOf(_target), nullptr, GL_STREAM_READ);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
}

ScreenCopy::~ScreenCopy() { glDeleteBuffers(1, &_buffer); }

void ScreenCopy::Begin() {
  const Vector2 screen = Stage::Get().GetScreen().Size().Current();
  const int width = _target.Width(), height = _target.Height();
  // The smaller ratio lets the whole screen fit. A screen of 1000 × 1000 in a picture of 1280 ×
  // 720 is scaled by 0.72, which leaves bars of 280 on the left and right.
  const float scale = std::min(static_cast<float>(width) / screen.x, static_cast<float>(height) / screen.y);
  // A few pixels that rounding has left are no bar.
  auto bar = [](int room, float shown) {
    const int each = static_cast<int>(std::lround((static_cast<float>(room) - shown) / 2));
    return each > 3 ? each : 0;
  };
  const int left = bar(width, screen.x * scale), top = bar(height, screen.y * scale);

  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _target.FrameName());
  // The scissor would cut both the clearing and the copy, and the color mask would hold back parts
  // of the clearing.
  glDisable(GL_SCISSOR_TEST);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glClearColor(0, 0, 0, 1);
  if (left || top) glClear(GL_COLOR_BUFFER_BIT);
  // Upside down, so that the top row is read first.
  glBlitFramebuffer(0, 0, static_cast<int>(screen.x), static_cast<int>(screen.y), left, height - top,
                    width - left, top, GL_COLOR_BUFFER_BIT, GL_LINEAR);

  glBindFramebuffer(GL_READ_FRAMEBUFFER, _target.FrameName());
  glBindBuffer(GL_PIXEL_PACK_BUFFER, _buffer);
  // With a pixel buffer bound, the null is an offset into it, and the call needn't wait for the
  // pixels.
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

Pixels ScreenCopy::Take() {
  Pixels picture{_target.Width(), _target.Height(), {}};
  const GLsizeiptr size = BytesOf(_target);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, _buffer);
  if (auto* bytes =
          static_cast<const uint8_t*>(glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, size, GL_MAP_READ_BIT))) {
    picture.rgba.assign(bytes, bytes + size);
    glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
  }
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  // If the buffer couldn't be mapped, the picture still has its full size, filled with zeros.
  picture.rgba.resize(size);
  return picture;
}

Pixels PictureOfScreen(int width, int height) {
  Stage::Get().Draw();
  ScreenCopy copy(width, height);
  copy.Begin();
  Pixels picture = copy.Take();
  // The screen's alpha is whatever drawing left there; the picture has to be opaque.
  for (size_t i = 3; i < picture.rgba.size(); i += 4) picture.rgba[i] = 255;
  return picture;
}

}  // namespace tidewheel
