/*
 * Decodes PNG and JPEG pictures into RGBA pixels, measures them without decoding, and encodes them
 * again. The first bytes choose between PngReader, which hands over row after row, and DecodeJpeg,
 * which lets the decoder shrink by eighths first. What is still too large goes through Shrinking,
 * which averages pixels as they arrive, so that a large PNG never lies in memory at full size.
 * Sizes are checked before pixels are allocated, and the scans of a JPEG before it is decoded.
 * Errors end in Fail; those of libpng get there by way of a long jump.
 */
#include "engine/draw/pictures.h"

#include <fmt/core.h>
#include <png.h>
#include <turbojpeg.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <memory>
#include <span>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr int maxPixels = 32'000'000;
// Four bytes for each pixel: 128,000,000, which still fits an int.
constexpr int maxFileBytes = 4 * maxPixels;
constexpr int mostScans = 50;
constexpr int64_t mostScanned = 10 * int64_t{maxPixels};  // pixels in all scans of a picture
constexpr int64_t mostHeld = 40'000'000;                  // bytes, of a picture that comes in several scans

[[noreturn]] void Fail(std::string_view what) { throw std::runtime_error(std::string(what)); }

using Size = std::pair<int, int>;

// The sides come as 64-bit numbers, so that the product of two large ones can't overflow before it
// is compared.
Size Checked(int64_t width, int64_t height) {
  if (width * height > maxPixels) Fail(fmt::format("a picture of {} × {} is too large", width, height));
  return {static_cast<int>(width), static_cast<int>(height)};
}

Pixels Empty(Size size) {
  auto [width, height] = size;
  return {width, height, std::vector<uint8_t>(size_t{4} * width * height)};
}

// Keeps the proportions, rounding down: 4000 × 3000 within 1000 gives 1000 × 750. A very thin
// picture would lose its shorter side that way, so no side falls below 1.
Size Within(Size size, int longest) {
  auto [width, height] = size;
  const int side = std::max(width, height);
  if (side <= longest) return size;
  auto shorter = [&](int64_t length) { return std::max(1, static_cast<int>(length * longest / side)); };
  return {shorter(width), shorter(height)};
}

// Takes the pixels of a picture in any order, and gives one of another size, at most as large.
class Shrinking {
 public:
  // With equal sizes `_columns` and `_sums` stay empty, and Add copies pixels straight to their
  // place.
  Shrinking(Size from, Size to) : _picture(Empty(to)), _height(from.second) {
    if (from == to) return;
    // Where each column goes, worked out once for all rows: from 10 columns to 4, column 7 goes to
    // 7 * 4 / 10 = 2.
    for (int64_t x = 0; x < from.first; ++x) _columns.push_back(static_cast<int>(x * to.first / from.first));
    _sums.resize(size_t{1} * to.first * to.second);
  }

  // So many of a row: from the column `x` on, each `step` columns behind the one before.
  void Add(const uint8_t* rgba, int count, int y, int x = 0, int step = 1) {
    // The index of the first pixel in the row that `y` falls into. It is multiplied before it is
    // divided, in 64 bits, as the quotient alone would be 0.
    const size_t row = static_cast<size_t>(int64_t{y} * _picture.height / _height) * _picture.width;
    for (; count > 0; --count, x += step, rgba += 4) {
      if (_sums.empty()) {
        std::memcpy(&_picture.rgba[4 * (row + x)], rgba, 4);
        continue;
      }
      // Colours count by their alpha, so that the hidden colour of clear pixels doesn't bleed into
      // the edges. An opaque red and a clear pixel give a red of 255 * 255 / 255 = 255, with an
      // alpha of 255 / 2, rounded to 128.
      Sum& sum = _sums[row + _columns[x]];
      const float alpha = rgba[3];
      for (int c = 0; c < 3; ++c) sum.colours[c] += alpha * rgba[c];
      sum.alpha += alpha;
      ++sum.count;
    }
  }

  // Moves the picture out, so it can be called once, after the last Add. Without sums the loop
  // does nothing, as the pixels are already in place.
  Pixels Take() {
    uint8_t* to = _picture.rgba.data();
    for (const Sum& sum : _sums) {
      for (float colour : sum.colours) *to++ = Rounded(colour, sum.alpha);
      *to++ = Rounded(sum.alpha, sum.count);
    }
    return std::move(_picture);
  }

 private:
  struct Sum {
    float colours[3] = {}, alpha = 0, count = 0;
  };
  static uint8_t Rounded(float sum, float count) {
    // The count is 0 for the colours of a wholly clear pixel, which become black instead of a
    // division by zero.
    return count > 0 ? static_cast<uint8_t>(std::min(sum / count + 0.5f, 255.f)) : 0;
  }

  Pixels _picture;
  int _height;
  std::vector<int> _columns;
  std::vector<Sum> _sums;  // empty when it keeps its size
};

// A part of a PNG picture: every so many columns and rows, beginning with these.
struct Pass {
  int x, y, stepX, stepY;
  // Rounds up, as a pass that has begun a step still has a pixel there: from column 4 in steps of
  // 8, a width of 5 gives (5 - 4 + 7) / 8 = 1, and a width of 4 gives 0.
  int Columns(Size size) const { return (size.first - x + stepX - 1) / stepX; }
  // The library leaves out a pass without columns, so its rows must not be counted or asked for
  // either.
  int Rows(Size size) const { return Columns(size) ? (size.second - y + stepY - 1) / stepY : 0; }
};
constexpr Pass whole[] = {{0, 0, 1, 1}};
// The seven passes of Adam7, in the order in which their rows come.
constexpr Pass interlaced[] = {{0, 0, 8, 8}, {4, 0, 8, 8}, {0, 4, 4, 8}, {2, 0, 4, 4},
                               {0, 2, 2, 4}, {1, 0, 2, 2}, {0, 1, 1, 2}};

// Reads one PNG picture. The library leaves a function by a long jump when something is wrong, so those that
// call it keep nothing that would have to be destroyed.
class PngReader {
 public:
  // Keeps a view of the bytes, which must outlive the reader.
  explicit PngReader(std::string_view bytes) : _rest(bytes) {
    png_set_read_fn(_png, this, Read);
    png_set_keep_unknown_chunks(_png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);  // notes may unpack to gigabytes
  }
  // The library holds a pointer to this object, and the destructor frees its structures, so a copy
  // would break both.
  PngReader(const PngReader&) = delete;
  ~PngReader() { png_destroy_read_struct(&_png, &_info, nullptr); }

  Size ReadSize() {
    // The jump may go only to a function that is still running, so each one that calls the library
    // sets its own target. Throwing is left to this side of the jump, rather than done through the
    // library's C code.
    if (setjmp(png_jmpbuf(_png))) Fail(_error);
    png_read_info(_png, _info);
    return Checked(png_get_image_width(_png, _info), png_get_image_height(_png, _info));
  }

  Pixels ReadWithin(int longest) {
    const Size size = ReadSize();
    Shrinking picture(size, Within(size, longest));
    std::vector<uint8_t> row(size_t{4} * size.first);
    // The row and the picture belong to this function and not to ReadRows, so a jump there skips
    // no destructor, and throwing here frees both.
    if (!ReadRows(size, row.data(), picture)) Fail(_error);
    return picture.Take();
  }

 private:
  bool ReadRows(Size size, uint8_t* pixels, Shrinking& picture) {
    if (setjmp(png_jmpbuf(_png))) return false;
    // These four turn every kind of PNG into 8-bit RGBA: palettes, small greys and transparent
    // colours are expanded, 16 bits become 8, grey becomes RGB, and an opaque alpha is added where
    // there is none. The row buffer of 4 bytes a pixel depends on it.
    png_set_expand(_png);
    png_set_scale_16(_png);
    png_set_gray_to_rgb(_png);
    png_set_add_alpha(_png, 0xFF, PNG_FILLER_AFTER);
    const bool isInterlaced = png_get_interlace_type(_png, _info) != PNG_INTERLACE_NONE;
    // The library isn't asked to put the passes together, so each row holds just the pixels of its
    // pass, side by side, and Add spreads them out.
    const auto passes = isInterlaced ? std::span<const Pass>(interlaced) : std::span<const Pass>(whole);
    int left = 0;
    // Counted beforehand over all passes, so that the last row is known before it is read.
    for (const Pass& pass : passes) left += pass.Rows(size);
    for (const Pass& pass : passes) {
      for (int row = 0; row < pass.Rows(size); ++row) {
        // Behind the last one, the library unpacks all that still comes: that may be gigabytes.
        if (--left == 0) _rest = _rest.substr(0, size_t{8} * size.first + 10'000);
        png_read_row(_png, pixels, nullptr);
        picture.Add(pixels, pass.Columns(size), pass.y + row * pass.stepY, pass.x, pass.stepX);
      }
    }
    return true;
  }

  static void Read(png_structp png, png_bytep to, size_t size) {
    std::string_view& rest = static_cast<PngReader*>(png_get_io_ptr(png))->_rest;
    if (size > rest.size()) png_error(png, "it is cut short");
    std::memcpy(to, rest.data(), size);
    rest.remove_prefix(size);
  }
  // Must not return, as libpng requires. The text goes into a fixed array, cut to fit, because a
  // string held here would not be destroyed by the jump.
  [[noreturn]] static void Leave(png_structp png, png_const_charp why) {
    auto& error = static_cast<PngReader*>(png_get_error_ptr(png))->_error;
    std::snprintf(error, sizeof error, "PNG picture: %s", why);
    png_longjmp(png, 1);
  }

  std::string_view _rest;
  char _error[100] = "";
  // Stands behind `_error`, which Leave writes to, and before `_info`, which is made from it:
  // members are initialized in this order.
  png_structp _png =
      png_create_read_struct(PNG_LIBPNG_VER_STRING, this, Leave, [](png_structp, png_const_charp) {});
  png_infop _info = png_create_info_struct(_png);
};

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

struct JpegSize {
  Size size;
  int64_t samples;  // of all its colours
};

JpegSize MeasureJpeg(std::string_view bytes) {
  const Jpeg jpeg(tjInitDecompress());
  int width = 0, height = 0, sampling = 0, colours = 0;
  // The result isn't looked at; a width above 0 tells that the header was understood.
  tjDecompressHeader3(jpeg, Data(bytes), bytes.size(), &width, &height, &sampling, &colours);
  jpeg.Check(width > 0);
  if (colours == TJCS_CMYK || colours == TJCS_YCCK) Fail("the JPEG picture has the colours of a printer");
  const Size size = Checked(width, height);
  // Samples of all colours without padding: 1000 × 1000 pixels have 3,000,000 in 4:4:4, but
  // 1,500,000 in 4:2:0. An unknown sampling is counted as 4:4:4, the largest of them.
  const auto samples = tjBufSizeYUV2(width, 1, height, sampling < 0 ? TJSAMP_444 : sampling);
  return {size, static_cast<int64_t>(samples)};
}

// A JPEG picture may refine itself in as many scans as it likes, and each takes time for all of its pixels.
// Unless a single one brings it all, the decoder holds all of it in memory.
struct JpegScans {
  int count = 0;
  bool areHeld = false;
};

// Goes from marker to marker without decoding, starting behind the two bytes that open the file.
// It needs at least three bytes, or the unsigned bound of the loop would wrap around. When no 0xFF
// is left, `find` gives npos, which ends the loop too.
JpegScans FindScans(std::string_view bytes) {
  JpegScans scans;
  int colours = 0;
  for (size_t at = bytes.find('\xFF', 2); at < bytes.size() - 3; at = bytes.find('\xFF', at)) {
    const uint8_t marker = Data(bytes)[at + 1];
    if (marker == 0xD9) break;
    auto byte = [&](size_t i) { return at + i < bytes.size() ? Data(bytes)[at + i] : 0; };
    // The frame headers: 0xC0 to 0xCF but for 0xC4, 0xC8 and 0xCC, which mean other things. The
    // number of colours stands behind marker, length, precision, height and width, at byte 9.
    if (marker == 0xC0 || (marker > 0xC0 && marker < 0xD0 && marker % 4 != 0)) {
      colours = byte(9);
      scans.areHeld = marker % 4 == 2;  // it is a progressive one
    } else if (marker == 0xDA) {
      // A scan with fewer colours than the frame means that others must follow.
      scans.areHeld = scans.areHeld || byte(4) != colours;
      ++scans.count;
    }
    // Within the data of a scan, 0xFF 0x00 is a plain 0xFF and 0xD0 to 0xD7 are restarts; none has
    // a length. Behind 0xFF 0xFF it moves by one byte, as the second may begin a marker. Otherwise
    // the length, which counts its own two bytes, leads past the segment: 17 means a step of 19.
    const bool standsAlone = marker < 0xC0 || (marker >= 0xD0 && marker <= 0xD8) || marker == 0xFF;
    at += standsAlone ? 1 + (marker != 0xFF) : 2 + (Data(bytes)[at + 2] << 8 | Data(bytes)[at + 3]);
  }
  return scans;
}

bool IsPng(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG")) return true;
  if (bytes.starts_with("\xFF\xD8\xFF")) return false;
  Fail("this is neither a PNG nor a JPEG picture");
}

Pixels DecodeJpeg(std::string_view bytes, int longest) {
  // The decoder fills what is missing with grey, and only warns of it.
  if (bytes.rfind("\xFF\xD9") == std::string_view::npos) Fail("the JPEG picture is cut short");
  const auto [size, samples] = MeasureJpeg(bytes);
  const Size wanted = Within(size, longest);
  const auto [scans, areHeld] = FindScans(bytes);
  // Both limits are needed: the first for tiny pictures with very many scans, the second for large
  // ones with fewer.
  if (scans > mostScans || int64_t{scans} * size.first * size.second > mostScanned)
    Fail("the JPEG picture takes too long to read");
  // The decoder holds 16 bits for each sample, so the limit is 20 million samples: about 13.3
  // million pixels in 4:2:0, or 6.7 million in 4:4:4.
  if (areHeld && samples * int64_t{sizeof(int16_t)} > mostHeld)
    Fail("the JPEG picture takes too much memory to read");

  // Takes the smallest number of eighths that isn't below what is wanted: for 4000 × 3000 within
  // 900, 1/8 gives 500, which is too small, and 2/8 gives 1000 × 750. Shrinking then makes 900 ×
  // 675 of it.
  tjscalingfactor scale{1, 8};  // the decoder itself leaves out what needn't show
  while (scale.num < 8 && TJSCALED(std::max(size.first, size.second), scale) < longest) ++scale.num;
  Pixels picture = Empty({TJSCALED(size.first, scale), TJSCALED(size.second, scale)});
  const Jpeg jpeg(tjInitDecompress());
  const int result = tjDecompress2(jpeg, Data(bytes), bytes.size(), picture.rgba.data(), picture.width, 0,
                                   picture.height, TJPF_RGBA, 0);
  jpeg.Check(result == 0 || tjGetErrorCode(jpeg) == TJERR_WARNING);  // it warns of much that nobody sees
  if (size == wanted) return picture;
  Shrinking smaller({picture.width, picture.height}, wanted);
  for (int y = 0; y < picture.height; ++y)
    smaller.Add(&picture.rgba[size_t{4} * picture.width * y], picture.width, y);
  return smaller.Take();
}

}  // namespace

Pixels DecodePicture(std::string_view bytes, int longest) {
  return IsPng(bytes) ? PngReader(bytes).ReadWithin(longest) : DecodeJpeg(bytes, longest);
}

std::pair<int, int> MeasureBytes(std::string_view bytes) {
  return IsPng(bytes) ? PngReader(bytes).ReadSize() : MeasureJpeg(bytes).size;
}

std::pair<int, int> MeasurePicture(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) Fail(std::strerror(errno));
  // The size comes behind notes of any length, which are short as a rule.
  std::string bytes;
  // Tries with 64 KiB, then 1, 16 and 256 MiB, keeping what it has read. A header that is cut off
  // can't be told from a damaged one, so it gives up only when the file has ended or the part
  // exceeds the largest file allowed.
  for (size_t part = 64 << 10;; part *= 16) {
    size_t known = bytes.size();
    bytes.resize(part);
    file.read(&bytes[known], static_cast<std::streamsize>(part - known));
    bytes.resize(known + static_cast<size_t>(file.gcount()));
    try {
      return MeasureBytes(bytes);
    } catch (const std::runtime_error&) {
      if (bytes.size() < part || part > maxFileBytes) throw;
    }
  }
}

Pixels LoadPicture(const std::string& path, int longest) {
  // Opened at its end, so that the position is the size, and too large a file is refused before
  // memory is taken for it.
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) Fail(fmt::format("{}: {}", path, std::strerror(errno)));
  auto size = static_cast<int64_t>(file.tellg());
  if (size < 0 || size > maxFileBytes)
    Fail(fmt::format("{}: not a picture of a size that can be read", path));
  std::string bytes(static_cast<size_t>(size), '\0');
  file.seekg(0).read(bytes.data(), size);
  try {
    return DecodePicture(bytes, longest);
  } catch (const std::runtime_error& error) {
    Fail(fmt::format("{}: {}", path, error.what()));
  }
}

std::string EncodePng(const Pixels& picture) {
  png_image png{.version = PNG_IMAGE_VERSION};
  png.width = static_cast<png_uint_32>(picture.width);
  png.height = static_cast<png_uint_32>(picture.height);
  png.format = PNG_FORMAT_RGBA;
  // An upper bound for the encoded size; the call below replaces it with the real one, to which
  // the string is then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, picture.rgba.data(), 0, nullptr))
    Fail(fmt::format("PNG picture: {}", png.message));
  bytes.resize(size);
  return bytes;
}

std::string EncodeJpeg(const Pixels& picture, int quality) {
  const Jpeg jpeg(tjInitCompress());
  // The most that a picture of this size can take with this sampling, which must be the same
  // below. The library may not reallocate the buffer, as it belongs to the string.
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
  // Encoded before the file is opened, so that a failure here leaves an existing file as it was.
  // The endings are compared exactly: ".JPG" gives a PNG.
  std::string bytes = isJpeg ? EncodeJpeg(picture) : EncodePng(picture);
  std::ofstream file(path, std::ios::binary);
  file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  // Closing writes out what is still buffered, so the check comes after it, or a full disk could
  // go unnoticed.
  file.close();
  if (!file) Fail(fmt::format("{} can't be written: {}", path, std::strerror(errno)));
}

}  // namespace tidewheel
