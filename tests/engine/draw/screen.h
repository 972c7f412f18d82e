#pragma once

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/draw/renderer.h"

namespace tidewheel {

// Pictures as lines of letters, the upper one first: each letter is a colour of its own, "." is black.
using Rows = std::vector<std::string>;

inline Pixels Letters(const Rows& rows) {
  Pixels picture{static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), {}};
  for (const std::string& row : rows) {
    for (char letter : row)
      picture.rgba.insert(picture.rgba.end(), {static_cast<uint8_t>(letter), 0, 0, 255});
  }
  return picture;
}

inline Color32 Letter(char letter) { return {static_cast<uint8_t>(letter), 0, 0}; }

inline Rows Read(const Pixels& picture) {
  Rows rows(picture.height);
  for (size_t i = 0; i < picture.rgba.size(); i += 4) {
    rows[i / 4 / picture.width] += picture.rgba[i] ? static_cast<char>(picture.rgba[i]) : '.';
  }
  return rows;
}

// An off-screen display on which one unit of the world is one pixel, from the lower left corner.
class Screen : public testing::Test {
 protected:
  void TearDown() override { EXPECT_EQ(glGetError(), GLenum{GL_NO_ERROR}); }

  static CameraView ViewOf(int width, int height) {
    float halfWidth = static_cast<float>(width) / 2, halfHeight = static_cast<float>(height) / 2;
    Matrix toCamera = Matrix::From({-halfWidth, -halfHeight}, {}, {1, 1, 1});
    return {.projection = Projection::Orthographic(halfHeight, halfWidth / halfHeight, -100, 100) * toCamera,
            .clear = Color{0, 0, 0}};
  }

  void AddBox(Rect box, Color32 color, const Paint& paint = {}) {
    SimpleShape(quads, {}, box);
    renderer.AddQuads(quads, {}, color, paint);
  }

  // What one view of the whole screen shows of all that was submitted.
  Pixels Draw() {
    renderer.AddView(ViewOf(display.Width(), display.Height()));
    renderer.DrawFrame();
    return display.Read();
  }

  Display display{{.width = 6, .height = 4, .window = false}};
  Renderer renderer{display};
  std::vector<Quad> quads;
};

}  // namespace tidewheel
