#include "engine/draw/pictures.h"

#include <fmt/core.h>
#include <png.h>
#include <turbojpeg.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr int maxPixels = 32'000'000;
constexpr int maxFileBytes = 4 * maxPixels;

[[noreturn]] void Fail(std::string_view what) { throw std::runtime_error(std::string(what)); }

using Size = std::pair<int, int>;

Size Checked(int64_t width, int64_t height) {
  if (width * height > maxPixels) Fail(fmt::format("a picture of {} × {} is too large", width, height));
  return {static_cast<int>(width), static_cast<int>(height)};
}

Pixels Empty(Size size) {
  auto [width, height] = size;
  return {width, height, std::vector<uint8_t>(size_t{4} * width * height)};
}

// What the PNG library knows of one picture.
struct Png : png_image {
  Png() : png_image{.version = PNG_IMAGE_VERSION} {}
  ~Png() { png_image_free(this); }
  void Check(int success) const {
    if (!success) Fail(fmt::format("PNG picture: {}", message));
  }
};

Pixels DecodePng(std::string_view bytes) {
  Png png;
  png.Check(png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()));
  Pixels picture = Empty(Checked(png.width, png.height));
  png.format = PNG_FORMAT_RGBA;
  png.Check(png_image_finish_read(&png, nullptr, picture.rgba.data(), 0, nullptr));
  return picture;
}

Size MeasurePng(std::string_view bytes) {
  Png png;
  png.Check(png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()));
  return Checked(png.width, png.height);
}

// What the JPEG library knows of one picture.
class Jpeg {
 public:
  explicit Jpeg(tjhandle handle) : _handle(handle, &tjDestroy) {}
  operator tjhandle() const { return _handle.get(); }
  void Check(bool success) const {
    if (!success) Fail(fmt::format("JPEG picture: {}", tjGetErrorStr2(*this)));
  }

 private:
  std::unique_ptr<void, decltype(&tjDestroy)> _handle;
};

const uint8_t* Data(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }

Size MeasureJpeg(std::string_view bytes) {
  const Jpeg jpeg(tjInitDecompress());
  int width = 0, height = 0, samples = 0, colours = 0;
  tjDecompressHeader3(jpeg, Data(bytes), bytes.size(), &width, &height, &samples, &colours);
  jpeg.Check(width > 0);
  if (colours == TJCS_CMYK || colours == TJCS_YCCK) Fail("the JPEG picture has the colours of a printer");
  return Checked(width, height);
}

bool IsPng(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG")) return true;
  if (bytes.starts_with("\xFF\xD8\xFF")) return false;
  Fail("this is neither a PNG nor a JPEG picture");
}

Pixels DecodeJpeg(std::string_view bytes) {
  // The decoder fills what is missing with grey, and only warns of it.
  if (bytes.rfind("\xFF\xD9") == std::string_view::npos) Fail("the JPEG picture is cut short");
  Pixels picture = Empty(MeasureJpeg(bytes));
  const Jpeg jpeg(tjInitDecompress());
  const int result = tjDecompress2(jpeg, Data(bytes), bytes.size(), picture.rgba.data(), picture.width, 0,
                                   picture.height, TJPF_RGBA, 0);
  jpeg.Check(result == 0 || tjGetErrorCode(jpeg) == TJERR_WARNING);  // it warns of much that nobody sees
  return picture;
}

}  // namespace

Pixels DecodePicture(std::string_view bytes) { return IsPng(bytes) ? DecodePng(bytes) : DecodeJpeg(bytes); }

std::pair<int, int> MeasurePicture(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) Fail(std::strerror(errno));
  // The size comes behind notes of any length, which are short as a rule.
  std::string bytes;
  for (size_t part = 64 << 10;; part *= 16) {
    size_t known = bytes.size();
    bytes.resize(part);
    file.read(&bytes[known], static_cast<std::streamsize>(part - known));
    bytes.resize(known + static_cast<size_t>(file.gcount()));
    try {
      return IsPng(bytes) ? MeasurePng(bytes) : MeasureJpeg(bytes);
    } catch (const std::runtime_error&) {
      if (bytes.size() < part || part > maxFileBytes) throw;
    }
  }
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
  Png png;
  png.width = static_cast<png_uint_32>(picture.width);
  png.height = static_cast<png_uint_32>(picture.height);
  png.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string bytes(size, '\0');
  png.Check(png_image_write_to_memory(&png, bytes.data(), &size, 0, picture.rgba.data(), 0, nullptr));
  bytes.resize(size);
  return bytes;
}

std::string EncodeJpeg(const Pixels& picture, int quality) {
  const Jpeg jpeg(tjInitCompress());
  std::string bytes(tjBufSize(picture.width, picture.height, TJSAMP_420), '\0');
  auto* data = reinterpret_cast<uint8_t*>(bytes.data());
  unsigned long size = bytes.size();
  jpeg.Check(tjCompress2(jpeg, picture.rgba.data(), picture.width, 0, picture.height, TJPF_RGBA, &data, &size,
                         TJSAMP_420, quality, TJFLAG_NOREALLOC | TJFLAG_ACCURATEDCT) == 0);
  bytes.resize(size);
  return bytes;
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
