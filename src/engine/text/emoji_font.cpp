/*
 * Draws emoji from a font whose pictures exist in one size. Draw renders at that size, averages
 * the picture down for smaller text, then restores the plain colours and trims the margins;
 * Picture leaves out the shrinking and trimming. The colours must stay premultiplied until the
 * averaging is done, or transparent pixels would tint the edges.
 */
#include "engine/text/emoji_font.h"

#include <SDL2/SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr int kSize = 109;  // the text size that the pictures are made for
constexpr int kWidth = 136;

// The mean of all pixels that fall on each new one. Colours are premultiplied.
Pixels Shrink(const Pixels& from, int width, int height) {
  Pixels result{width, height, {}};
  result.rgba.reserve(size_t(4) * width * height);
  float stepX = float(from.width) / width, stepY = float(from.height) / height;
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      // The part of the old picture under the new pixel, with fractions. At a step of 2.5 the
      // second pixel covers 2.5 to 5: half of column 2 and all of columns 3 and 4.
      float left = x * stepX, right = left + stepX, top = y * stepY, bottom = top + stepY;
      float sum[4] = {};
      for (int v = int(top); v < std::min(int(std::ceil(bottom)), from.height); v++) {
        float rows = std::min(bottom, v + 1.f) - std::max(top, float(v));
        for (int u = int(left); u < std::min(int(std::ceil(right)), from.width); u++) {
          float share = rows * (std::min(right, u + 1.f) - std::max(left, float(u)));
          const uint8_t* pixel = &from.rgba[4 * (v * from.width + u)];
          for (int i = 0; i < 4; i++) sum[i] += share * pixel[i];
        }
      }
      // Divides by the covered area; the 0.5 rounds to the nearest value.
      for (float part : sum) result.rgba.push_back(uint8_t(std::min(255.f, part / (stepX * stepY) + 0.5f)));
    }
  }
  return result;
}

void Unmultiply(Pixels& pixels) {
  for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
    int alpha = pixels.rgba[i + 3];
    // Nothing to restore, and it would divide by zero.
    if (!alpha) continue;
    // A colour of 64 at alpha 128 becomes 127.
    for (size_t c = i; c < i + 3; c++) pixels.rgba[c] = uint8_t(std::min(255, pixels.rgba[c] * 255 / alpha));
  }
}

}  // namespace

EmojiFont::EmojiFont(const std::string& file) : _font(TTF_OpenFont(file.c_str(), kSize)) {
  if (!_font) throw std::runtime_error("can't open the font " + file + ": " + TTF_GetError());
}

EmojiFont::~EmojiFont() { TTF_CloseFont(_font); }

bool EmojiFont::Has(char32_t code) { return TTF_GlyphIsProvided32(_font, code); }

bool EmojiFont::HasWhole(const std::string& sequence) {
  int width = 0;
  TTF_SizeUTF8(_font, sequence.c_str(), &width, nullptr);
  // A sequence without its own picture is laid out as several, which is wider than one.
  return width <= kWidth;
}

DrawnCharacter EmojiFont::Draw(const std::string& emoji, int size) {
  DrawnCharacter result;
  // Larger sizes get the picture as it is, with size 109 to tell the caller so.
  result.size = std::min(size, kSize);
  result.pixels = TakePixels(TTF_RenderUTF8_Blended(_font, emoji.c_str(), {255, 255, 255, 255}));
  float scale = float(result.size) / kSize;
  // Negative, since the top lies above the base line and y goes downwards.
  result.top = int(std::lround(-TTF_FontAscent(_font) * scale));
  if (scale < 1) {
    result.pixels = Shrink(result.pixels, int(std::lround(result.pixels.width * scale)),
                           int(std::lround(result.pixels.height * scale)));
  }
  Unmultiply(result.pixels);
  Trim(result);
  return result;
}

Pixels EmojiFont::Picture(const std::string& emoji) {
  Pixels result = TakePixels(TTF_RenderUTF8_Blended(_font, emoji.c_str(), {255, 255, 255, 255}));
  Unmultiply(result);
  return result;
}

}  // namespace tidewheel
