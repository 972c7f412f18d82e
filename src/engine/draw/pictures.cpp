#include "engine/draw/pictures.h"

#include <SDL_image.h>
#include <fmt/core.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr int maxPixels = 32'000'000;
constexpr int maxFileBytes = 4 * maxPixels;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

struct Size {
  uint32_t width = 0, height = 0;
};

[[noreturn]] void Fail(std::string_view what) { throw std::runtime_error(std::string(what)); }

// A number with its highest byte first; the caller has checked that it is there.
uint32_t Number(std::string_view bytes, size_t at, size_t length) {
  uint32_t value = 0;
  for (char byte : bytes.substr(at, length)) value = value << 8 | static_cast<uint8_t>(byte);
  return value;
}

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG\r\n\x1a\n"); }
bool IsJpeg(std::string_view bytes) { return bytes.starts_with("\xFF\xD8\xFF"); }

Size PngSize(std::string_view bytes) {
  if (bytes.size() < 24) Fail("the PNG picture is cut short");
  return {Number(bytes, 16, 4), Number(bytes, 20, 4)};
}

// Its decoder fills what is missing with grey and calls that a success, so the end is looked for here.
Size JpegSize(std::string_view bytes) {
  for (size_t at = 2; at + 9 <= bytes.size() && bytes[at] == '\xFF';) {
    uint32_t marker = Number(bytes, at + 1, 1);
    bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) {
      if (bytes.find("\xFF\xD9", at) == std::string_view::npos) Fail("the JPEG picture is cut short");
      return {Number(bytes, at + 7, 2), Number(bytes, at + 5, 2)};
    }
    at += marker == 0xFF ? 1 : 2 + Number(bytes, at + 2, 2);
  }
  Fail("the JPEG picture is damaged");
}

Surface Wrap(const Pixels& picture) {
  return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.rgba.data()), picture.width,
                                             picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32),
          &SDL_FreeSurface};
}

size_t Append(SDL_RWops* stream, const void* data, size_t size, size_t count) {
  static_cast<std::string*>(stream->hidden.unknown.data1)
      ->append(static_cast<const char*>(data), size * count);
  return count;
}

template <class Save>
std::string Encode(const Pixels& picture, Save save) {
  std::string bytes;
  SDL_RWops* stream = SDL_AllocRW();
  stream->type = SDL_RWOPS_UNKNOWN;
  stream->hidden.unknown.data1 = &bytes;
  stream->write = Append;
  int result = save(Wrap(picture).get(), stream);
  SDL_FreeRW(stream);
  if (result != 0)
    Fail(fmt::format("a picture of {} × {} can't be encoded: {}", picture.width, picture.height,
                     IMG_GetError()));
  return bytes;
}

}  // namespace

Pixels DecodePicture(std::string_view bytes) {
  bool isPng = IsPng(bytes);
  if (!isPng && !IsJpeg(bytes)) Fail("this is neither a PNG nor a JPEG picture");
  Size size = isPng ? PngSize(bytes) : JpegSize(bytes);
  if (static_cast<double>(size.width) * size.height > maxPixels) {
    Fail(fmt::format("a picture of {} × {} is too large", size.width, size.height));
  }

  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  Surface surface(isPng ? IMG_LoadPNG_RW(stream) : IMG_LoadJPG_RW(stream), &SDL_FreeSurface);
  SDL_RWclose(stream);
  if (!surface) Fail(fmt::format("the {} picture is damaged: {}", isPng ? "PNG" : "JPEG", IMG_GetError()));

  Pixels picture{surface->w, surface->h, {}};
  picture.rgba.resize(static_cast<size_t>(picture.width) * picture.height * 4);
  SDL_SetSurfaceBlendMode(surface.get(), SDL_BLENDMODE_NONE);
  SDL_BlitSurface(surface.get(), nullptr, Wrap(picture).get(), nullptr);
  return picture;
}

Pixels LoadPicture(const std::string& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) Fail(fmt::format("{}: {}", path, std::strerror(errno)));
  auto size = static_cast<int64_t>(file.tellg());
  if (size < 0 || size > maxFileBytes)
    Fail(fmt::format("{}: not a picture of a size that can be read", path));
  std::string bytes(static_cast<size_t>(size), '\0');
  file.seekg(0).read(bytes.data(), size);
  try {
    return DecodePicture(bytes);
  } catch (const std::runtime_error& error) {
    Fail(fmt::format("{}: {}", path, error.what()));
  }
}

std::string EncodePng(const Pixels& picture) {
  return Encode(picture,
                [](SDL_Surface* surface, SDL_RWops* out) { return IMG_SavePNG_RW(surface, out, 0); });
}

std::string EncodeJpeg(const Pixels& picture, int quality) {
  return Encode(picture, [&](SDL_Surface* surface, SDL_RWops* out) {
    return IMG_SaveJPG_RW(surface, out, 0, quality);
  });
}

void SavePicture(const std::string& path, const Pixels& picture) {
  bool isJpeg = path.ends_with(".jpg") || path.ends_with(".jpeg");
  std::string bytes = isJpeg ? EncodeJpeg(picture) : EncodePng(picture);
  std::ofstream file(path, std::ios::binary);
  file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  file.close();
  if (!file) Fail(fmt::format("{} can't be written: {}", path, std::strerror(errno)));
}

}  // namespace tidewheel
