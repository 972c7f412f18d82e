/*
 * Shapes text with Pango and draws single glyphs with Cairo. SetLanguage chooses the fonts; Shape
 * then looks a text up among the known ones or has ShapeAnew split it into runs of one font and
 * direction and gather their glyphs into characters. Each glyph carries the number of its font, by
 * which Draw finds the font again. Places and advances are in parts of the text size, so one
 * shaping serves every size that is drawn.
 */
#include "engine/text/font_set.h"

#include <pango/pangocairo.h>
#include <pango/pangofc-font.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace tidewheel {
namespace {

constexpr int kShapingSize = 1000;
constexpr size_t kMostKnown = 100'000;  // bytes of all texts together
constexpr int kPictureSize = 109;       // the text size that the emoji's pictures are made for

// Only these are insisted on; other families named in FamiliesFor may be absent.
constexpr struct {
  const char* family;
  const char* package;
} kNeeded[] = {
    {"Lato", "fonts-lato"},
    {"Noto Sans CJK SC", "fonts-noto-cjk"},
    {"Noto Color Emoji", "fonts-noto-color-emoji"},
};

// A unique_ptr that frees with the library's own function.
template <class T, auto free>
using Freed = std::unique_ptr<T, decltype([](T* thing) { free(thing); })>;

// The order is the preference: Latin letters come from Lato, and the later families serve what it
// lacks. Languages other than the traditional Chinese ones get the simplified forms, "en" too.
std::string FamiliesFor(std::string_view language) {
  const char* chinese = language == "zh-HK"                                      ? "HK"
                        : language == "zh-TW" || language.starts_with("zh-Hant") ? "TC"
                                                                                 : "SC";
  return std::string("Lato,Noto Sans CJK ") + chinese +
         ",Noto Sans Arabic UI,Noto Sans Thai UI,Noto Sans Devanagari UI";
}

// The surface stays the caller's.
Pixels TakePixels(cairo_surface_t* surface) {
  Pixels result{cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface), {}};
  result.rgba.resize(size_t(4) * result.width * result.height);
  uint8_t* to = result.rgba.data();
  // Cairo may still have drawing pending; it must be finished before the bytes are read directly.
  cairo_surface_flush(surface);
  for (int y = 0; y < result.height; y++) {
    const uint8_t* row = cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface);
    for (int x = 0; x < result.width; x++) {
      // Cairo keeps a pixel as one native 32-bit number with alpha on top, so shifts work on
      // either byte order. 0x80400000 has alpha 128 and red 64, which becomes 127.
      uint32_t pixel = reinterpret_cast<const uint32_t*>(row)[x], alpha = pixel >> 24;
      // Its colours are multiplied by alpha.
      for (int shift : {16, 8, 0})
        *to++ = alpha ? uint8_t(std::min(255u, (pixel >> shift & 0xFF) * 255 / alpha)) : 0;
      *to++ = uint8_t(alpha);
    }
  }
  return result;
}

// The list of the system's fonts stays until the program ends. Leak checkers don't see that it is in use.
struct SystemFonts {
  ~SystemFonts() { FcConfigSetCurrent(nullptr); }
};

}  // namespace

struct FontSet::Fonts {
  struct Font {
    PangoFont* font;
    bool hasPictures;
  };

  Fonts()
      : map(pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT)),
        context(pango_font_map_create_context(map.get())),
        glyphs(pango_glyph_string_new()),
        options(cairo_font_options_create()) {
    // Made once, by the first Fonts, and destroyed at the program's end.
    static const SystemFonts untilTheEnd;
    std::string missing;
    for (auto& needed : kNeeded) {
      if (pango_font_map_get_family(map.get(), needed.family)) continue;
      missing +=
          std::string(missing.empty() ? "" : ", ") + needed.family + " (package " + needed.package + ")";
    }
    if (!missing.empty()) throw std::runtime_error("fonts are missing: " + missing);
    cairo_font_options_set_antialias(options.get(), CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_SLIGHT);
    // With neither metrics nor positions rounded to pixels, advances stay in proportion to the
    // size.
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context.get(), options.get());
    pango_context_set_round_glyph_positions(context.get(), false);
  }
  ~Fonts() {
    for (Font& each : opened) g_object_unref(each.font);
  }

  // The number is the index in `opened`, which only grows, so glyphs shaped earlier keep their
  // font even after a change of language. It has to fit into 0 to 255.
  uint8_t NumberOf(PangoFont* font) {
    auto known = std::ranges::find(opened, font, &Font::font);
    if (known == opened.end()) {
      // Stays false when the font's pattern says nothing of colours.
      FcBool hasColors = false;
      FcPatternGetBool(pango_fc_font_get_pattern(PANGO_FC_FONT(font)), FC_COLOR, 0, &hasColors);
      // The reference keeps the font alive for Draw, and keeps its address from being used again,
      // which the search by pointer relies on.
      opened.push_back({PANGO_FONT(g_object_ref(font)), hasColors != 0});
      known = opened.end() - 1;
    }
    return uint8_t(known - opened.begin());
  }

  // Has to stand before the context, which is created from it: members are initialised in this
  // order.
  Freed<PangoFontMap, g_object_unref> map;
  Freed<PangoContext, g_object_unref> context;
  Freed<PangoGlyphString, pango_glyph_string_free> glyphs;
  Freed<cairo_font_options_t, cairo_font_options_destroy> options;
  std::vector<Font> opened;
  // A buffer used again for each text; it holds something valid only after a shaping with breaks.
  std::vector<PangoLogAttr> places;
};

FontSet::FontSet() : _fonts(std::make_unique<Fonts>()) { SetLanguage("en"); }
// Stands here because Fonts is a complete type only in this file.
FontSet::~FontSet() = default;

void FontSet::SetLanguage(std::string_view code) {
  Freed<PangoFontDescription, pango_font_description_free> wanted(pango_font_description_new());
  pango_font_description_set_family(wanted.get(), FamiliesFor(code).c_str());
  pango_font_description_set_weight(wanted.get(), PANGO_WEIGHT_MEDIUM);
  // An absolute size leaves the screen's resolution out of it.
  pango_font_description_set_absolute_size(wanted.get(), kShapingSize * PANGO_SCALE);
  pango_context_set_font_description(_fonts->context.get(), wanted.get());
  pango_context_set_language(_fonts->context.get(), pango_language_from_string(std::string(code).c_str()));
  // Known texts were shaped with the former fonts. References that Shape has returned end here.
  ForgetTexts();
  _ellipses = {};
  _version++;
}

Pixels FontSet::EmojiPicture(const std::string& emoji) {
  constexpr const char* kPictureSelector = "\uFE0F";
  if (emoji.empty() || uint8_t(emoji[0]) < 0x80) return {};  // digits are there for the keycaps
  if (!g_utf8_validate(emoji.data(), gssize(emoji.size()), nullptr)) return {};  // a zero isn't valid either
  // Some characters, such as the heart U+2764, are shown as text by default and become a picture
  // only with the selector behind them.
  for (const std::string& text : {emoji, emoji + kPictureSelector}) {
    const ShapedText& shaped = Shape(text);
    // A sequence that has no picture of its own falls into several glyphs or characters and is
    // turned down.
    if (shaped.glyphs.size() == 1 && shaped.characters.size() == 1 && shaped.glyphs[0].isPicture)
      return Draw(shaped.glyphs[0], kPictureSize, 0, false).pixels;
  }
  return {};
}

const ShapedText& FontSet::Shape(const std::string& text, std::span<const uint32_t> bold, bool withBreaks) {
  std::string key = text;
  // The bold offsets go in as raw bytes, four each: a text of 5 bytes with one offset has a key of
  // 10 bytes, the last one for the breaks.
  key.append(reinterpret_cast<const char*>(bold.data()), bold.size_bytes());
  key += withBreaks ? '\1' : '\0';
  // Done before the lookup, so that the reference returned below survives this call. A later call
  // may end it.
  if (_knownBytes > kMostKnown) ForgetTexts();
  auto [known, isNew] = _known.try_emplace(std::move(key));
  if (isNew) {
    known->second = ShapeAnew(text, bold, withBreaks);
    _knownBytes += text.size();
  }
  return known->second;
}

void FontSet::ForgetTexts() {
  _known.clear();
  _knownBytes = 0;
}

ShapedText FontSet::ShapeAnew(const std::string& text, std::span<const uint32_t> bold, bool withBreaks) {
  ShapedText result;
  if (text.empty()) return result;

  PangoContext* context = _fonts->context.get();
  Freed<PangoAttrList, pango_attr_list_unref> looks(pango_attr_list_new());
  // Each letter stays one, so that it can be counted, coloured and cut off.
  pango_attr_list_insert(looks.get(), pango_attr_font_features_new("liga=0,clig=0"));
  // The offsets are bytes at which bold begins and ends by turns. {2, 5, 9} makes bytes 2 to 4
  // bold and all from 9 on, as an attribute without an end reaches to the end of the text.
  for (size_t i = 0; i < bold.size(); i += 2) {
    PangoAttribute* weight = pango_attr_weight_new(PANGO_WEIGHT_HEAVY);
    weight->start_index = bold[i];
    if (i + 1 < bold.size()) weight->end_index = bold[i + 1];
    pango_attr_list_insert(looks.get(), weight);
  }
  std::vector<PangoLogAttr>& places = _fonts->places;
  if (withBreaks) {
    // Pango wants one entry for each code point and one for the end.
    places.resize(size_t(g_utf8_strlen(text.data(), gssize(text.size()))) + 1);
    pango_get_log_attrs(text.data(), int(text.size()), 0, pango_context_get_language(context), places.data(),
                        int(places.size()));
  }

  // Left to right is the base even when the text begins with Arabic or Hebrew; such runs get an
  // odd level.
  GList* items = pango_itemize_with_base_dir(context, PANGO_DIRECTION_LTR, text.data(), 0, int(text.size()),
                                             looks.get(), nullptr);
  PangoGlyphString& shaped = *_fonts->glyphs;
  const char* reached = text.data();
  size_t place = 0;  // of `reached`, in code points
  for (GList* node = items; node; node = node->next) {
    auto& item = *static_cast<PangoItem*>(node->data);
    const char* start = text.data() + item.offset;
    // The whole text is passed along, so that letters can join across the edge of a run.
    pango_shape_full(start, item.length, text.data(), int(text.size()), &item.analysis, &shaped);
    uint8_t font = _fonts->NumberOf(item.analysis.font);
    bool isPicture = _fonts->opened[font].hasPictures;

    // Glyphs stand from left to right, characters as they are read.
    int step = item.analysis.level % 2 ? -1 : 1, end = step > 0 ? shaped.num_glyphs : -1;
    // A run from right to left is walked from its last glyph. With clusters {4, 2, 2, 0} the
    // characters come out as 0, 2 and 4, the middle one with two glyphs.
    for (int at = step > 0 ? 0 : shaped.num_glyphs - 1, next; at != end; at = next) {
      int cluster = shaped.log_clusters[at];
      for (next = at; next != end && shaped.log_clusters[next] == cluster;) next += step;
      const char* character = start + cluster;
      // Breaks are indexed by code point and clusters by byte. Reading order only moves forwards,
      // so counting on from the last character is enough.
      place += size_t(g_utf8_pointer_to_offset(reached, character));
      reached = character;

      FontCharacter added{.offset = uint32_t(character - text.data()),
                          .first = uint32_t(result.glyphs.size()),
                          .level = item.analysis.level,
                          .isSpace = bool(g_unichar_isspace(g_utf8_get_char(character))),
                          .breakBefore = withBreaks && places[place].is_line_break &&
                                         character[-1] != '-'};  // "e-mail" stays whole
      // Within a character the glyphs go from left to right in either direction, since the advance
      // adds up that way.
      for (int i = std::min(at, next - step); i <= std::max(at, next - step); i++) {
        const PangoGlyphInfo& glyph = shaped.glyphs[i];
        constexpr float kUnit = 1.f / (kShapingSize * PANGO_SCALE);
        // An empty glyph isn't drawn, but its width below still counts.
        if (glyph.glyph != PANGO_GLYPH_EMPTY) {
          // What no font has is drawn as the sign for that.
          bool isUnknown = glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG;
          // Glyph 0 is the font's own sign for a missing character.
          result.glyphs.push_back({.code = isUnknown ? 0 : glyph.glyph,
                                   .font = font,
                                   .isPicture = isPicture,
                                   .place = {added.advance + float(glyph.geometry.x_offset) * kUnit,
                                             -float(glyph.geometry.y_offset) * kUnit}});
        }
        added.advance += float(glyph.geometry.width) * kUnit;
      }
      // Can be 0, when the character has nothing to draw.
      added.count = uint32_t(result.glyphs.size()) - added.first;
      result.characters.push_back(added);
    }
  }
  // The fonts outlive the items, as NumberOf holds its own references.
  g_list_free_full(items, [](void* item) { pango_item_free(static_cast<PangoItem*>(item)); });
  return result;
}

const ShapedText& FontSet::Ellipsis(bool bold) {
  constexpr uint32_t kFromStart[] = {0};
  ShapedText& result = _ellipses[bold];
  // No characters means not shaped yet, or forgotten by SetLanguage. One offset of 0 makes all of
  // it bold, an empty span none.
  if (result.characters.empty()) result = ShapeAnew("…", std::span(kFromStart, bold ? 1 : 0), false);
  return result;
}

DrawnGlyph FontSet::Draw(const FontGlyph& glyph, int size, int outline, bool slanted) {
  DrawnGlyph result;
  // Pictures aren't enlarged: a wish for 200 gives 109, and the result's size says so.
  result.size = glyph.isPicture ? std::min(size, kPictureSize) : size;
  cairo_matrix_t scale, whole;
  // The slant moves x by a fifth of the height. As y goes downwards, the factor is negative: at
  // size 50, a point one text size above the base line moves 10 pixels to the right.
  cairo_matrix_init(&scale, result.size, 0, slanted ? -0.2 * result.size : 0, result.size, 0, 0);
  cairo_matrix_init_identity(&whole);
  cairo_scaled_font_t* shaping =
      pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(_fonts->opened[glyph.font].font));
  // Takes the face that was shaped with, in the size to be drawn instead of the shaping size.
  Freed<cairo_scaled_font_t, cairo_scaled_font_destroy> font(cairo_scaled_font_create(
      cairo_scaled_font_get_font_face(shaping), &scale, &whole, _fonts->options.get()));

  cairo_glyph_t drawn{glyph.code, 0, 0};
  cairo_text_extents_t ink;
  cairo_scaled_font_glyph_extents(font.get(), &drawn, 1, &ink);
  // A blank, such as a space, returns without pixels.
  if (ink.width <= 0 || ink.height <= 0) return result;
  // Rounds outwards to whole pixels. Ink from 1.3 to 6.5 with an outline of 2 gives left -1, a
  // right edge of 9 and a width of 10.
  result.left = int(std::floor(ink.x_bearing)) - outline;
  result.top = int(std::floor(ink.y_bearing)) - outline;
  int width = int(std::ceil(ink.x_bearing + ink.width)) + outline - result.left;
  int height = int(std::ceil(ink.y_bearing + ink.height)) + outline - result.top;

  Freed<cairo_surface_t, cairo_surface_destroy> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
  Freed<cairo_t, cairo_destroy> pen(cairo_create(surface.get()));
  cairo_set_scaled_font(pen.get(), font.get());
  cairo_set_source_rgb(pen.get(), 1, 1, 1);
  // Moves the pen so that the ink's box begins at the surface's corner.
  drawn.x = -result.left;
  drawn.y = -result.top;
  if (outline) {
    cairo_glyph_path(pen.get(), &drawn, 1);
    // The line is centred on the glyph's edge, so half of its width, the outline, lies outside.
    // Round joins keep within that distance, where pointed ones could leave the surface.
    cairo_set_line_width(pen.get(), 2 * outline);
    cairo_set_line_join(pen.get(), CAIRO_LINE_JOIN_ROUND);
    cairo_stroke(pen.get());
  } else {
    cairo_show_glyphs(pen.get(), &drawn, 1);
  }
  result.pixels = TakePixels(surface.get());
  return result;
}

}  // namespace tidewheel
