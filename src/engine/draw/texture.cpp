/*
 * Keeps pictures in GL textures, and gives them back as pixels. Update multiplies colours by their
 * alpha on the way in, Read divides them again, and Replace uploads what it gets as it is. Storage
 * is made at once, or later by Make if the texture was given a function instead of pixels. With
 * the Shrinkable filter there are smaller copies too, which Update renews together with the part
 * of the picture that changed.
 */
#include "engine/draw/texture.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <fmt/core.h>

#include <atomic>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/draw/texture_count.h"

namespace tidewheel {
namespace {

// Colours are kept multiplied by their alpha: so the edges of a picture don't take on the colour of what is
// transparent beside them, and what was drawn into a texture looks the same when that is drawn.
void Multiply(const uint8_t* from, uint8_t* to, int pixels) {
  for (int i = 0; i < pixels; i++, from += 4, to += 4) {
    unsigned alpha = from[3];
    // Adding 127 rounds to the nearest: 200 at alpha 128 is 25727 / 255, which gives 100.
    for (int c = 0; c < 3; c++) to[c] = static_cast<uint8_t>((from[c] * alpha + 127) / 255);
    to[3] = from[3];
  }
}

// Undoes Multiply as far as rounding allows: 100 at alpha 128 becomes 25564 / 128 = 199, where 200
// went in. Alpha 0 would divide by zero, and 255 changes nothing. The limit of 255 is for colours
// brighter than their alpha, which blending can leave in a texture.
void Divide(std::vector<uint8_t>& rgba) {
  for (size_t i = 0; i < rgba.size(); i += 4) {
    unsigned alpha = rgba[i + 3];
    if (alpha == 0 || alpha == 255) continue;
    for (size_t c = i; c < i + 3; c++)
      rgba[c] = static_cast<uint8_t>(std::min(255u, (rgba[c] * 255 + alpha / 2) / alpha));
  }
}

// Each has half the size of the one before.
constexpr int smallerCopies = 4;

// A side never falls below 1, so an 8 × 1 picture becomes 4 × 1, not 4 × 0.
int Halved(int size, int times) { return std::max(1, size >> times); }

// A part of a picture, or of one of its smaller copies.
struct Area {
  // In pixels from the upper left corner; right and bottom are just outside.
  int left, top, right, bottom;
  int Width() const { return right - left; }
  int Height() const { return bottom - top; }
};

// The mean of each four pixels. The driver could do this too, but takes a hundred times as long where there
// is no graphics card.
std::vector<uint8_t> Shrink(const std::vector<uint8_t>& from, const Area& area, const Area& smaller) {
  std::vector<uint8_t> rgba(size_t{4} * smaller.Width() * smaller.Height());
  uint8_t* to = rgba.data();
  for (int y = 0; y < smaller.Height(); y++) {
    // `from` holds the area alone, row after row, so places count from its own corner. The limits
    // repeat the last row or column where a pair is incomplete: of 5 columns shrunk to 3, the last
    // one reads column 4 twice.
    const uint8_t* upper = &from[size_t{4} * std::min(2 * y, area.Height() - 1) * area.Width()];
    const uint8_t* lower = &from[size_t{4} * std::min(2 * y + 1, area.Height() - 1) * area.Width()];
    for (int x = 0; x < smaller.Width(); x++) {
      int left = 4 * std::min(2 * x, area.Width() - 1), right = 4 * std::min(2 * x + 1, area.Width() - 1);
      for (int c = 0; c < 4; c++) {
        *to++ = static_cast<uint8_t>(
            (upper[left + c] + upper[right + c] + lower[left + c] + lower[right + c] + 2) / 4);
      }
    }
  }
  return rgba;
}

std::atomic<size_t> textureCount = 0;

}  // namespace

size_t CountTextures() { return textureCount; }

Texture::Texture(int width, int height, TextureFilter filter)
    : _width(width), _height(height), _filter(filter) {
  Create();
  // Counted last: if Create throws, no destructor runs to take it off again.
  ++textureCount;
}

Texture::Texture(const Pixels& picture, TextureFilter filter, TextureWrap wrap)
    : _width(picture.width), _height(picture.height), _filter(filter), _wrap(wrap) {
  Create();
  Update(picture);
  ++textureCount;
}

Texture::Texture(int width, int height, std::function<Pixels()> make, TextureFilter filter, TextureWrap wrap)
    : _width(width), _height(height), _filter(filter), _wrap(wrap), _make(std::move(make)) {
  // No GL call yet, so a size that GL can't take shows only in Make, as a logged error.
  _isDue = true;
  ++textureCount;
}

void Texture::Create() {
  GLint limit = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &limit);
  if (_width < 1 || _height < 1 || _width > limit || _height > limit) {
    throw std::runtime_error(
        fmt::format("a texture can't be {} × {}: each side is from 1 to {}", _width, _height, limit));
  }
  glGenTextures(1, &_name);
  glBindTexture(GL_TEXTURE_2D, _name);
  SetParameters();  // or the driver takes memory for copies that aren't wanted
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  // Update writes the copies with glTexSubImage2D, which needs storage that is already there.
  if (_filter == TextureFilter::Shrinkable) {
    for (int i = 1; i <= smallerCopies; i++)
      glTexImage2D(GL_TEXTURE_2D, i, GL_RGBA8, Halved(_width, i), Halved(_height, i), 0, GL_RGBA,
                   GL_UNSIGNED_BYTE, nullptr);
  }
}

void Texture::Make() const {
  _isDue = false;
  // Taken out of the member, so it runs once at most, and what it holds is freed at the end of
  // this call even if it fails.
  auto make = std::exchange(_make, nullptr);
  auto& self = const_cast<Texture&>(*this);
  try {
    self.Create();
    Pixels picture = make();
    if (picture.width != _width || picture.height != _height) throw std::runtime_error("it has another size");
    self.Update(picture);
  } catch (const std::exception& failure) {
    LogError("Texture", "a picture can't be shown: {}", failure.what());
    // If there is storage but no fitting picture, the texture becomes fully transparent instead of
    // showing undefined memory. Without a name, Create itself failed and there is nothing to fill.
    if (_name) self.Update({_width, _height, std::vector<uint8_t>(size_t{4} * _width * _height)});
  }
}

// Makes no GL calls, so it needs no context. A picture of 100 × 60 is followed by 50 × 30, 25 ×
// 15, 12 × 7 and 6 × 3.
std::vector<Pixels> Texture::WithSmallerCopies(Pixels picture) {
  std::vector<Pixels> copies;
  copies.push_back(std::move(picture));
  for (int i = 0; i < smallerCopies; i++) {
    const Pixels& last = copies.back();
    Area area{0, 0, last.width, last.height}, smaller{0, 0, Halved(last.width, 1), Halved(last.height, 1)};
    copies.push_back({smaller.Width(), smaller.Height(), Shrink(last.rgba, area, smaller)});
  }
  return copies;
}

// Takes a list such as WithSmallerCopies makes, largest first. _width and _height stay as they
// are, so the first copy has to match them.
void Texture::Replace(const std::vector<Pixels>& copies) {
  _isDue = false;
  if (!_name) glGenTextures(1, &_name);
  SetParameters();
  for (int i = 0; const Pixels& copy : copies) {
    glTexImage2D(GL_TEXTURE_2D, i++, GL_RGBA8, copy.width, copy.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 copy.rgba.data());
  }
}

Texture::~Texture() {
  --textureCount;
  // Without a context the display has gone before, and its textures with it.
  if (_name && SDL_GL_GetCurrentContext()) glDeleteTextures(1, &_name);
}

void Texture::Update(const Pixels& picture) {
  Update(picture, {0, 0, static_cast<float>(_width), static_cast<float>(_height)});
}

void Texture::Update(const Pixels& picture, Rect part) {
  int left = static_cast<int>(part.x), top = static_cast<int>(part.y);
  int width = static_cast<int>(part.width), height = static_cast<int>(part.height);
  // The smallest copy takes whole pixels.
  int grain = _filter == TextureFilter::Shrinkable ? 1 << smallerCopies : 1;
  // Widened to multiples of 16 for Shrinkable, so that each pixel of the smallest copy is computed
  // from all that it covers. A part from 20 to 30 becomes 16 to 32, then 8 to 16, 4 to 8, 2 to 4
  // and 1 to 2 in the copies. The picture must therefore be the whole one, not just the part.
  Area area{left / grain * grain, top / grain * grain,
            std::min(_width, (left + width + grain - 1) / grain * grain),
            std::min(_height, (top + height + grain - 1) / grain * grain)};
  std::vector<uint8_t> rgba(size_t{4} * area.Width() * area.Height());
  for (int y = 0; y < area.Height(); y++) {
    Multiply(&picture.rgba[(size_t{4} * (area.top + y)) * picture.width + 4 * area.left],
             &rgba[size_t{4} * y * area.Width()], area.Width());
  }

  glBindTexture(GL_TEXTURE_2D, Name());
  // The rows in rgba are as long as the widened area, though only the part is uploaded from them.
  // The setting belongs to the context, so it is put back for the uploads that follow.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, area.Width());
  glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                  &rgba[4 * (size_t(top - area.top) * area.Width() + left - area.left)]);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  if (grain == 1) return;
  for (int i = 1; i <= smallerCopies; i++) {
    Area smaller{area.left / 2, area.top / 2, std::min((area.right + 1) / 2, Halved(_width, i)),
                 std::min((area.bottom + 1) / 2, Halved(_height, i))};
    rgba = Shrink(rgba, area, smaller);
    area = smaller;
    glTexSubImage2D(GL_TEXTURE_2D, i, area.left, area.top, area.Width(), area.Height(), GL_RGBA,
                    GL_UNSIGNED_BYTE, rgba.data());
  }
}

// The copies may have no storage yet or be out of date, so the driver makes them anew from the
// full picture.
void Texture::SetFilter(TextureFilter filter) {
  _filter = filter;
  SetParameters();
  MakeSmallerCopies();
}

void Texture::SetParameters() {
  GLint beside = _filter == TextureFilter::Nearest ? GL_NEAREST : GL_LINEAR;
  GLint beyond = _wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glBindTexture(GL_TEXTURE_2D, Name());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, beside);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  _filter == TextureFilter::Shrinkable ? GL_LINEAR_MIPMAP_LINEAR : beside);
  // Otherwise GL would expect copies down to 1 × 1, and treat a larger Shrinkable texture as
  // incomplete.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, smallerCopies);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, beyond);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, beyond);
}

void Texture::MakeSmallerCopies() {
  if (_filter != TextureFilter::Shrinkable) return;
  glBindTexture(GL_TEXTURE_2D, Name());
  glGenerateMipmap(GL_TEXTURE_2D);
}

Pixels Texture::Read() const {
  GLuint frame;
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Name(), 0);
  Pixels picture{_width, _height, std::vector<uint8_t>(static_cast<size_t>(_width) * _height * 4)};
  glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, picture.rgba.data());
  // Deleting the bound framebuffer binds the default one, so a caller that was drawing into
  // another has to bind it again.
  glDeleteFramebuffers(1, &frame);
  Divide(picture.rgba);
  return picture;
}

}  // namespace tidewheel
