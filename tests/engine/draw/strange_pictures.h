/*
 * Builds PNG and JPEG files in memory that can have many pixels for their number of bytes. WidePng
 * hands one palette row to libpng again and again; WideJpeg compresses a full picture and can then
 * repeat its last scan, so that a decoder has to go over the picture once more for each copy.
 */
#pragma once

#include <png.h>
#include <turbojpeg.h>

#include <string>
#include <vector>

namespace tidewheel {

// Files that look like small pictures, but take much time or memory to show. The left half is red, the right
// half blue.

inline std::string WidePng(int width, int height, bool interlaced = false) {
  std::string bytes;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  // libpng takes a plain function pointer, so the lambda captures nothing and finds the string
  // through the io pointer.
  auto write = [](png_structp to, png_bytep from, size_t size) {
    static_cast<std::string*>(png_get_io_ptr(to))->append(reinterpret_cast<char*>(from), size);
  };
  png_set_write_fn(png, &bytes, write, nullptr);
  png_set_IHDR(png, info, width, height, 8, PNG_COLOR_TYPE_PALETTE,
               interlaced ? PNG_INTERLACE_ADAM7 : PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
               PNG_FILTER_TYPE_DEFAULT);
  const png_color colours[] = {{200, 0, 0}, {0, 0, 200}};
  png_set_PLTE(png, info, colours, 2);
  png_write_info(png, info);
  std::vector<uint8_t> row(width);
  for (int x = width / 2; x < width; ++x) row[x] = 1;
  // Adam7 takes 7 passes, no interlacing 1. libpng wants all rows in each pass and picks the
  // pixels itself.
  for (int pass = png_set_interlace_handling(png); pass > 0; --pass) {
    for (int y = 0; y < height; ++y) png_write_row(png, row.data());
  }
  png_write_end(png, nullptr);
  png_destroy_write_struct(&png, &info);
  return bytes;
}

// With `refinements`, its last scan comes so often again.
inline std::string WideJpeg(int width, int height, int refinements = 0) {
  std::vector<uint8_t> rgb(size_t{3} * width * height);
  for (size_t i = 0; i < rgb.size(); i += 3) rgb[i + (i / 3 % width < size_t(width) / 2 ? 0 : 2)] = 200;
  tjhandle jpeg = tjInitCompress();
  uint8_t* data = nullptr;
  unsigned long size = 0;
  tjCompress2(jpeg, rgb.data(), width, 0, height, TJPF_RGB, &data, &size, TJSAMP_420, 80,
              refinements ? TJFLAG_PROGRESSIVE : 0);
  std::string bytes(reinterpret_cast<char*>(data), size);
  tjFree(data);
  tjDestroy(jpeg);
  const size_t scan = bytes.rfind("\xFF\xDA"), end = bytes.rfind("\xFF\xD9");
  const std::string last = bytes.substr(scan, end - scan);
  bytes.resize(end);
  for (int i = 0; i < refinements; ++i) bytes += last;
  return bytes + "\xFF\xD9";
}

}  // namespace tidewheel
