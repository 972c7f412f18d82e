/*
 * Takes a picture's size from the root tag of its SVG text, and has librsvg and cairo paint that
 * text into RGBA pixels. The constructor only searches the text: it finds a size, checks its range
 * and refuses references, words and one filter. Paint parses the kept text anew in each call and
 * changes nothing in the object, so one Svg can be painted at several densities.
 */
#include "engine/content/svg.h"

#include <fmt/core.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <string_view>

namespace tidewheel {
namespace {

constexpr std::string_view blanks = " \t\r\n";

// Drops the leading characters that are in `first`. When no others are left, the search gives npos
// and min turns that into the size, so the result is empty and substr doesn't throw.
std::string_view Without(std::string_view first, std::string_view text) {
  return text.substr(std::min(text.size(), text.find_first_not_of(first)));
}

// What lies between "<svg" and ">".
std::string_view RootTagOf(std::string_view text) {
  // Without "<svg", begin is npos and so is end: the check of end covers a missing tag as well as
  // an unclosed one.
  size_t begin = text.find("<svg"), end = text.find('>', begin);
  if (!Without("\xEF\xBB\xBF \t\r\n", text).starts_with('<') || end == text.npos)
    throw std::runtime_error("this is no SVG picture");
  return text.substr(begin + 4, end - begin - 4);
}

// The numbers that an attribute holds; none when it holds anything else, such as "100%".
std::vector<float> NumbersOf(std::string_view tag, std::string_view name) {
  // A match counts only with a blank before it and a '=' behind it, so "width" isn't found in
  // "stroke-width". The search begins at 1, so tag[at - 1] exists.
  for (size_t at = 0; (at = tag.find(name, at + 1)) != tag.npos;) {
    std::string_view rest = Without(blanks, tag.substr(at + name.size()));
    if (blanks.find(tag[at - 1]) == blanks.npos || !rest.starts_with('=')) continue;
    rest = Without("= \"'", rest);
    rest = rest.substr(0, rest.find_first_of("\"'"));
    std::vector<float> numbers;
    // "64px" gives 64 and stops at the unit; "0 0 24 24" gives four numbers; "100%" gives 100,
    // fails at '%' and returns none.
    while (!rest.empty() && rest != "px") {
      auto [end, error] = std::from_chars(rest.begin(), rest.end(), numbers.emplace_back());
      if (error != std::errc()) return {};
      rest = Without(", \t\r\n", {end, rest.end()});
    }
    return numbers;
  }
  return {};
}

// The painter leaves all of this out without a word: it is given no place to load anything from.
void RefuseWhatIsLeftOut(std::string_view text) {
  for (std::string_view link : {"href", "url(", "@import", "<!ENTITY"}) {
    for (size_t at = 0; (at = text.find(link, at)) != text.npos; at += link.size()) {
      // A '#' points into the picture itself, as in href="#a" or url(#a), and is let through.
      if (!Without("=\"' \t\r\n", text.substr(at + link.size())).starts_with('#'))
        throw std::runtime_error("an SVG picture can't load another file or address");
    }
  }
  if (text.find("<text") != text.npos)
    throw std::runtime_error("an SVG picture has no fonts: words are a Text, and letters are paths");
  if (text.find("<feDropShadow") != text.npos)
    throw std::runtime_error("what has a feDropShadow comes out empty: blur a dark copy instead");
}

[[noreturn]] void FailToPaint(GError* error) {
  // Copied first, since clearing the error frees its message.
  std::string words = error ? error->message : "it can't be painted";
  g_clear_error(&error);
  throw std::runtime_error("SVG picture: " + words.substr(0, words.find('\n')));
}

}  // namespace

Svg::Svg(std::string text) : _text(std::move(text)) {
  std::string_view tag = RootTagOf(_text);
  std::vector<float> width = NumbersOf(tag, "width"), height = NumbersOf(tag, "height");
  if (width.size() != 1 || height.size() != 1) {
    std::vector<float> box = NumbersOf(tag, "viewBox");
    if (box.size() != 4) throw std::runtime_error("an SVG picture needs a viewBox, or a width and a height");
    width = {box[2]};
    height = {box[3]};
  }
  // Negated so that NaN, which from_chars can read, is refused too. It comes before the rounding:
  // 0.6 is refused, though it would round to 1.
  if (!(width[0] >= 1 && height[0] >= 1 && width[0] <= largestSide && height[0] <= largestSide))
    throw std::runtime_error(fmt::format("a picture is from 1 to {} units wide and high", largestSide));
  _width = static_cast<int>(std::lround(width[0]));
  _height = static_cast<int>(std::lround(height[0]));
  RefuseWhatIsLeftOut(_text);
}

Pixels Svg::Paint(float density) const {
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> drawing(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(_text.data()), _text.size(), &error),
      &g_object_unref);
  if (!drawing) FailToPaint(error);

  auto side = [&](int units) {
    return static_cast<int>(
        std::clamp<long>(std::lround(static_cast<float>(units) * density), 1, largestSide));
  };
  Pixels picture{side(_width), side(_height), {}};
  picture.rgba.resize(size_t{4} * picture.width * picture.height);
  cairo_surface_t* surface = cairo_image_surface_create_for_data(
      picture.rgba.data(), CAIRO_FORMAT_ARGB32, picture.width, picture.height, 4 * picture.width);
  cairo_t* brush = cairo_create(surface);
  // Each axis is scaled by its own rounded size, so the drawing fills the pixels: 3 units at
  // density 0.5 are 2 pixels, a scale of 0.67.
  cairo_scale(brush, double(picture.width) / _width, double(picture.height) / _height);
  RsvgRectangle all{0, 0, double(_width), double(_height)};
  bool isPainted = rsvg_handle_render_document(drawing.get(), brush, &all, &error);
  // Both go before the pixels are read, so that all drawing has reached them, and before a failure
  // throws, so that neither leaks.
  cairo_destroy(brush);
  cairo_surface_destroy(surface);
  if (!isPainted) FailToPaint(error);

  // There, a pixel is one number with alpha in its highest byte, and blue in its lowest.
  for (uint8_t *pixel = picture.rgba.data(), *end = pixel + picture.rgba.size(); pixel != end; pixel += 4) {
    uint32_t color;
    std::memcpy(&color, pixel, 4);
    // 0x80402010 becomes the bytes 40 20 10 80: red, green, blue, alpha.
    pixel[0] = color >> 16, pixel[1] = color >> 8, pixel[2] = color, pixel[3] = color >> 24;
  }
  return picture;
}

}  // namespace tidewheel
