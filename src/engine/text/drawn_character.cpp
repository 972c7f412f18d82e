/*
 * Copies what SDL has drawn into plain RGBA pixels and cuts empty margins off.
 */
#include "engine/text/drawn_character.h"

#include <SDL2/SDL_surface.h>

#include <algorithm>

namespace tidewheel {

Pixels TakePixels(SDL_Surface* surface) {
  Pixels result;
  if (!surface) return result;
  result.width = surface->w;
  result.height = surface->h;
  result.rgba.resize(size_t(4) * surface->w * surface->h);
  // The surface's rows may be padded to its pitch; the result's rows follow each other without
  // gaps.
  SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch,
                    SDL_PIXELFORMAT_RGBA32, result.rgba.data(), 4 * surface->w);
  SDL_FreeSurface(surface);
  return result;
}

void Trim(DrawnCharacter& character) {
  const Pixels& from = character.pixels;
  // Starts inside out, so that the first visible pixel sets all four; right stays 0 when there is
  // none.
  int left = from.width, right = 0, top = from.height, bottom = 0;
  for (int y = 0; y < from.height; y++) {
    for (int x = 0; x < from.width; x++) {
      if (!from.rgba[4 * (y * from.width + x) + 3]) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = y + 1;
    }
  }
  Pixels inner;
  // Right and bottom lie one behind the last pixel: ink in columns 3 to 6 gives left 3, right 7
  // and width 4.
  if (right) {
    inner.width = right - left;
    inner.height = bottom - top;
    inner.rgba.reserve(size_t(4) * inner.width * inner.height);
    for (int y = top; y < bottom; y++) {
      auto row = from.rgba.begin() + 4 * (y * from.width + left);
      inner.rgba.insert(inner.rgba.end(), row, row + 4 * inner.width);
    }
    character.left += left;
    character.top += top;
  }
  // `from` refers to these pixels, so they are replaced only after the rows are copied.
  character.pixels = std::move(inner);
}

}  // namespace tidewheel
