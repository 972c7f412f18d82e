#pragma once

#include "engine/draw/texture.h"

namespace tidewheel {

// A picture that views are drawn into, and that can be drawn like any other. Empty and transparent at first.
class RenderTarget : public Texture {
 public:
  // Throws std::runtime_error when a side is 0 or more than this device can draw.
  RenderTarget(int width, int height);
  ~RenderTarget() override;

  // For the renderer: its name in the graphics driver, and word that it was drawn into.
  unsigned FrameName() const { return _frame; }
  void Drawn() { MakeSmallerCopies(); }

 private:
  unsigned _frame = 0, _depth = 0;
};

}  // namespace tidewheel
