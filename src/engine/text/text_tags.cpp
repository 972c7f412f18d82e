/*
 * Recognises tags at the beginning of a text and turns them into TextTag values. ReadTag cuts out
 * what stands between the brackets, looks its name up in kTags and leaves the rest to ReadValue,
 * which checks it by the kind of tag. What fails any check is no tag at all. A sprite's name is a
 * view into the text passed in, so that text must outlive the tag. EscapeTags and PlainText rely
 * on the same word joiner: one puts it behind each '<', the other drops it along with the tags.
 */
#include "engine/text/text_tags.h"

#include <charconv>
#include <cmath>

namespace tidewheel {
namespace {

// The '>' has to be among this many bytes, so a lone '<' in a long text doesn't cause a search to
// its end.
constexpr size_t kLongest = 128;
constexpr std::string_view kWordJoiner = "\u2060";  // invisible, and no tag begins with it

constexpr struct {
  std::string_view name;
  TextTag::Kind kind;
} kTags[] = {
    {"color", TextTag::Color}, {"alpha", TextTag::Alpha},   {"size", TextTag::Size},
    {"b", TextTag::Bold},      {"i", TextTag::Italic},      {"u", TextTag::Underline},
    {"s", TextTag::Strike},    {"sprite", TextTag::Sprite},
};

constexpr struct {
  std::string_view name;
  uint32_t color;
} kColors[] = {
    {"aqua", 0x00FFFF},   {"black", 0x000000},     {"blue", 0x0000FF},    {"brown", 0xA52A2A},
    {"cyan", 0x00FFFF},   {"darkblue", 0x0000A0},  {"fuchsia", 0xFF00FF}, {"green", 0x008000},
    {"grey", 0x808080},   {"lightblue", 0xADD8E6}, {"lime", 0x00FF00},    {"magenta", 0xFF00FF},
    {"maroon", 0x800000}, {"navy", 0x000080},      {"olive", 0x808000},   {"orange", 0xFFA500},
    {"purple", 0x800080}, {"red", 0xFF0000},       {"silver", 0xC0C0C0},  {"teal", 0x008080},
    {"white", 0xFFFFFF},  {"yellow", 0xFFFF00},
};

// from_chars stops at the first character it can't use, so the end is compared as well: "12px"
// fails, as does an empty text or a number too large for T.
template <class T, class... Base>
bool ReadAll(std::string_view text, T& value, Base... base) {
  auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value, base...);
  return failure == std::errc() && end == text.data() + text.size();
}

Color ColorOf(uint32_t rgba) {
  auto part = [&](int shift) { return float(rgba >> shift & 0xFF) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

// With or without quotes.
std::string_view Unquoted(std::string_view value) {
  bool quoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
  return quoted ? value.substr(1, value.size() - 2) : value;
}

bool ReadColor(std::string_view value, TextTag& tag) {
  uint32_t rgba = 0;
  if (value.starts_with('#') && (value.size() == 7 || value.size() == 9)) {
    if (!ReadAll(value.substr(1), rgba, 16)) return false;
    tag.hasAlpha = value.size() == 9;
    // Six digits are moved up to make room for a full alpha: #FF8000 becomes 0xFF8000FF.
    tag.color = ColorOf(tag.hasAlpha ? rgba : rgba << 8 | 0xFF);
    return true;
  }
  for (auto& known : kColors) {
    if (value == known.name) return tag.color = ColorOf(known.color << 8 | 0xFF), true;
  }
  return false;
}

// `value` is all that follows the tag's name.
bool ReadValue(std::string_view value, TextTag& tag) {
  if (tag.kind == TextTag::Sprite && value.starts_with(" name=")) {
    tag.name = Unquoted(value.substr(6));
    return !tag.name.empty();
  }
  // Leaves "=3" of " index=3", which then takes the same way as <sprite=3>.
  if (tag.kind == TextTag::Sprite && value.starts_with(" index=")) value.remove_prefix(6);
  // Without a value only the kinds from Bold to Strike are valid, which relies on their order in
  // the enumeration. With one, they end in the default below and are refused.
  if (!value.starts_with('='))
    return value.empty() && tag.kind >= TextTag::Bold && tag.kind <= TextTag::Strike;
  value = Unquoted(value.substr(1));

  uint32_t alpha = 0;
  switch (tag.kind) {
    case TextTag::Color:
      return ReadColor(value, tag);
    case TextTag::Alpha:
      if (value.size() != 3 || value[0] != '#' || !ReadAll(value.substr(1), alpha, 16)) return false;
      tag.color.a = float(alpha) / 255;
      return true;
    case TextTag::Size:
      tag.percent = value.ends_with('%');
      if (tag.percent) value.remove_suffix(1);
      // from_chars also accepts "inf" and "nan", hence the check for a finite size.
      return ReadAll(value, tag.size) && std::isfinite(tag.size) && tag.size > 0;
    case TextTag::Sprite:
      // What isn't a number from 0 up is taken as a name, so <sprite=coin> works without " name=".
      if (!ReadAll(value, tag.number) || tag.number < 0) tag.number = -1, tag.name = value;
      return !value.empty();
    default:
      return false;
  }
}

}  // namespace

std::optional<TextTag> ReadTag(std::string_view text) {
  size_t end = text.substr(0, kLongest).find('>');
  if (!text.starts_with('<') || end == text.npos) return {};
  std::string_view inside = text.substr(1, end - 1);
  TextTag tag;
  tag.length = end + 1;
  tag.closes = inside.starts_with('/');
  if (tag.closes) inside.remove_prefix(1);
  std::string_view name = inside.substr(0, inside.find_first_of("= "));
  for (auto& known : kTags) {
    if (name != known.name) continue;
    tag.kind = known.kind;
    std::string_view value = inside.substr(name.size());
    // A closing tag has nothing behind its name, and a sprite has none, as it encloses nothing.
    bool valid = tag.closes ? value.empty() && tag.kind != TextTag::Sprite : ReadValue(value, tag);
    return valid ? std::optional(tag) : std::nullopt;
  }
  return {};
}

std::string EscapeTags(std::string_view text) {
  std::string result;
  result.reserve(text.size());
  for (char c : text) {
    result += c;
    // With the joiner behind the '<', the name that ReadTag finds matches no known one.
    if (c == '<') result += kWordJoiner;
  }
  return result;
}

std::string PlainText(std::string_view text) {
  std::string plain;
  for (size_t length; !text.empty(); text.remove_prefix(length)) {
    auto tag = ReadTag(text);
    length = tag ? tag->length : text.starts_with(kWordJoiner) ? kWordJoiner.size() : 1;
    // A length of 1 means an ordinary byte: the shortest tag, <b>, takes three, and so does the
    // joiner in UTF-8.
    if (length == 1) plain += text[0];
  }
  return plain;
}

}  // namespace tidewheel
