#include "engine/draw/texture.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <fmt/core.h>

#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

// Colours are kept multiplied by their alpha: so the edges of a picture don't take on the colour of what is
// transparent beside them, and what was drawn into a texture looks the same when that is drawn.
void Multiply(const uint8_t* from, uint8_t* to, int pixels) {
  for (int i = 0; i < pixels; i++, from += 4, to += 4) {
    unsigned alpha = from[3];
    for (int c = 0; c < 3; c++) to[c] = static_cast<uint8_t>((from[c] * alpha + 127) / 255);
    to[3] = from[3];
  }
}

void Divide(std::vector<uint8_t>& rgba) {
  for (size_t i = 0; i < rgba.size(); i += 4) {
    unsigned alpha = rgba[i + 3];
    if (alpha == 0 || alpha == 255) continue;
    for (size_t c = i; c < i + 3; c++)
      rgba[c] = static_cast<uint8_t>(std::min(255u, (rgba[c] * 255 + alpha / 2) / alpha));
  }
}

}  // namespace

Texture::Texture(int width, int height) : _width(width), _height(height) { Create(); }

Texture::Texture(const Pixels& picture, TextureFilter filter, TextureWrap wrap)
    : _width(picture.width), _height(picture.height), _filter(filter), _wrap(wrap) {
  Create();
  Update(picture);
}

Texture::Texture(int width, int height, std::function<Pixels()> make, TextureFilter filter, TextureWrap wrap)
    : _width(width), _height(height), _filter(filter), _wrap(wrap), _make(std::move(make)) {}

void Texture::Create() {
  GLint limit = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &limit);
  if (_width < 1 || _height < 1 || _width > limit || _height > limit) {
    throw std::runtime_error(
        fmt::format("a texture can't be {} × {}: each side is from 1 to {}", _width, _height, limit));
  }
  glGenTextures(1, &_name);
  glBindTexture(GL_TEXTURE_2D, _name);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  SetFilter(_filter);
  SetWrap(_wrap);
}

void Texture::Make() const {
  auto make = std::exchange(_make, nullptr);
  auto& self = const_cast<Texture&>(*this);
  try {
    self.Create();
    Pixels picture = make();
    if (picture.width != _width || picture.height != _height) throw std::runtime_error("it has another size");
    self.Update(picture);
  } catch (const std::exception& failure) {
    LogError("Texture", "a picture can't be shown: {}", failure.what());
    if (_name) self.Update({_width, _height, std::vector<uint8_t>(size_t{4} * _width * _height)});
  }
}

Texture::~Texture() {
  // Without a context the display has gone before, and its textures with it.
  if (_name && SDL_GL_GetCurrentContext()) glDeleteTextures(1, &_name);
}

void Texture::Update(const Pixels& picture) {
  Update(picture, {0, 0, static_cast<float>(_width), static_cast<float>(_height)});
}

void Texture::Update(const Pixels& picture, Rect part) {
  int left = static_cast<int>(part.x), top = static_cast<int>(part.y);
  int width = static_cast<int>(part.width), height = static_cast<int>(part.height);
  std::vector<uint8_t> rgba(static_cast<size_t>(width) * height * 4);
  for (int y = 0; y < height; y++) {
    size_t from = (static_cast<size_t>(top + y) * picture.width + left) * 4;
    Multiply(picture.rgba.data() + from, rgba.data() + static_cast<size_t>(y) * width * 4, width);
  }
  glBindTexture(GL_TEXTURE_2D, Name());
  glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
  MakeSmallerCopies();
}

void Texture::SetFilter(TextureFilter filter) {
  _filter = filter;
  glBindTexture(GL_TEXTURE_2D, Name());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER,
                  filter == TextureFilter::Nearest ? GL_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  filter == TextureFilter::Nearest  ? GL_NEAREST
                  : filter == TextureFilter::Linear ? GL_LINEAR
                                                    : GL_LINEAR_MIPMAP_LINEAR);
  MakeSmallerCopies();
}

void Texture::SetWrap(TextureWrap wrap) {
  _wrap = wrap;
  GLint mode = wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glBindTexture(GL_TEXTURE_2D, Name());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, mode);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, mode);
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
  glDeleteFramebuffers(1, &frame);
  Divide(picture.rgba);
  return picture;
}

}  // namespace tidewheel
