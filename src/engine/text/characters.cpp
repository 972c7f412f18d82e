#include "engine/text/characters.h"

#include <algorithm>
#include <iterator>

namespace tidewheel {
namespace {

constexpr char32_t kInvalid = 0xFFFD, kJoiner = 0x200D, kTextSelector = 0xFE0E, kEmojiSelector = 0xFE0F,
                   kKeycap = 0x20E3;

constexpr int kMostMarks = 4;  // on one letter; some people pile up dozens

struct Range {
  char32_t first, last;
};
template <size_t N>
bool IsIn(const Range (&ranges)[N], char32_t code) {
  const Range* range = std::lower_bound(std::begin(ranges), std::end(ranges), code,
                                        [](const Range& r, char32_t code) { return r.last < code; });
  return range != std::end(ranges) && range->first <= code;
}

// Symbols of the first plane that are shown as pictures unless a selector asks for text.
constexpr Range kPictures[] = {
    {0x231A, 0x231B}, {0x23E9, 0x23EC}, {0x23F0, 0x23F0}, {0x23F3, 0x23F3},   {0x25FD, 0x25FE},
    {0x2614, 0x2615}, {0x2648, 0x2653}, {0x267F, 0x267F}, {0x2693, 0x2693},   {0x26A1, 0x26A1},
    {0x26AA, 0x26AB}, {0x26BD, 0x26BE}, {0x26C4, 0x26C5}, {0x26CE, 0x26CE},   {0x26D4, 0x26D4},
    {0x26EA, 0x26EA}, {0x26F2, 0x26F3}, {0x26F5, 0x26F5}, {0x26FA, 0x26FA},   {0x26FD, 0x26FD},
    {0x2705, 0x2705}, {0x270A, 0x270B}, {0x2728, 0x2728}, {0x274C, 0x274C},   {0x274E, 0x274E},
    {0x2753, 0x2755}, {0x2757, 0x2757}, {0x2795, 0x2797}, {0x27B0, 0x27B0},   {0x27BF, 0x27BF},
    {0x2B1B, 0x2B1C}, {0x2B50, 0x2B50}, {0x2B55, 0x2B55}, {0x1F000, 0x1FAFF},
};

// Marks that are drawn on the letter before them.
constexpr Range kMarks[] = {
    {0x0300, 0x036F}, {0x0483, 0x0489}, {0x0591, 0x05BD}, {0x05BF, 0x05C7},
    {0x0610, 0x061A}, {0x064B, 0x065F}, {0x0670, 0x0670}, {0x06D6, 0x06DC},
    {0x0E31, 0x0E31}, {0x0E34, 0x0E3A}, {0x0E47, 0x0E4E}, {0x1AB0, 0x1AFF},
    {0x1DC0, 0x1DFF}, {0x20D0, 0x20F0}, {0x3099, 0x309A}, {0xFE20, 0xFE2F},
};

constexpr Range kInvisible[] = {
    {0x0000, 0x0008}, {0x000A, 0x001F}, {0x007F, 0x009F},   {0x00AD, 0x00AD}, {0x034F, 0x034F},
    {0x061C, 0x061C}, {0x115F, 0x1160}, {0x17B4, 0x17B5},   {0x180B, 0x180E}, {0x200B, 0x200F},
    {0x2028, 0x202E}, {0x2060, 0x206F}, {0x3164, 0x3164},   {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF},
    {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0xE0000, 0xE0FFF},
};

bool IsFlagLetter(char32_t code) { return code >= 0x1F1E6 && code <= 0x1F1FF; }
bool IsSkinTone(char32_t code) { return code >= 0x1F3FB && code <= 0x1F3FF; }
bool IsFlagTag(char32_t code) { return code >= 0xE0020 && code <= 0xE007F; }
bool CanBePicture(char32_t code) { return (code >= 0x2190 && code < 0x2C00) || code >= 0x1F000; }

}  // namespace

char32_t ReadUtf8(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) -> uint8_t { return i < text.size() ? text[i] : 0; };
  uint8_t first = byte(at++);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4) return kInvalid;
  char32_t code = first & (0x3F >> more);
  for (int i = 0; i < more; i++) {
    if ((byte(at + i) & 0xC0) != 0x80) return kInvalid;
    code = code << 6 | (byte(at + i) & 0x3F);
  }
  constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
  if (code < kSmallest[more] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return kInvalid;
  at += more;
  return code;
}

void AppendUtf8(std::string& text, char32_t code) {
  auto tail = [&](int shift) { text += char(0x80 | (code >> shift & 0x3F)); };
  if (code < 0x80) {
    text += char(code);
  } else if (code < 0x800) {
    text += char(0xC0 | code >> 6), tail(0);
  } else if (code < 0x10000) {
    text += char(0xE0 | code >> 12), tail(6), tail(0);
  } else {
    text += char(0xF0 | code >> 18), tail(12), tail(6), tail(0);
  }
}

Character ReadCharacter(std::string_view text, bool joined) {
  Character result;
  size_t at = 0;
  char32_t base = ReadUtf8(text, at);
  auto add = [&](char32_t code) {
    if (result.count < result.codes.size()) result.codes[result.count++] = code;
  };
  if (!IsIn(kInvisible, base)) add(base);
  result.emoji = IsIn(kPictures, base);

  while (at < text.size()) {
    size_t next = at;
    char32_t code = ReadUtf8(text, next);
    bool pictureBefore = result.emoji || CanBePicture(base);
    if (code == kJoiner && joined && pictureBefore && next < text.size() &&
        result.count + 2u <= result.codes.size()) {
      size_t behind = next;
      char32_t partner = ReadUtf8(text, behind);
      if (CanBePicture(partner)) {
        add(code), add(partner);
        result.emoji = true;
        next = behind;
      }
    } else if (IsSkinTone(code) && joined && pictureBefore) {
      add(code);
      result.emoji = true;
    } else if (IsFlagLetter(code) && joined && result.count == 1 && IsFlagLetter(base)) {
      add(code);
    } else if (IsFlagTag(code) && joined && result.emoji) {
      add(code);
    } else if (IsIn(kMarks, code)) {
      if (result.count && result.count <= kMostMarks) add(code);
      if (code == kKeycap) result.emoji = true;
    } else if (code == kEmojiSelector || code == kTextSelector) {
      if (result.count == 1) result.emoji = code == kEmojiSelector;
    } else if (code < 0xA0 || !IsIn(kInvisible, code)) {
      break;
    }
    at = next;
  }
  result.bytes = at;
  return result;
}

LineBreaking LineBreakingOf(char32_t code) {
  using namespace std::literals;
  constexpr auto kClosing = U"!%),.:;?]}·’”…—、。〉》」』】〕〗〙〞々ー〜！％），．：；？］｝～｡｣､"sv;
  constexpr auto kOpening = U"$([{£¥‘“〈《「『【〔〖〘〝（［｛￡￥｢"sv;
  LineBreaking result;
  result.space = code == ' ' || code == '\t' || code == 0x3000;
  result.wide = (code >= 0x2E80 && code < 0xA000) || (code >= 0xAC00 && code < 0xD7B0) ||
                (code >= 0xF900 && code < 0xFB00) || (code >= 0xFE30 && code < 0xFE50) ||
                (code >= 0xFF00 && code < 0xFFF0) || code >= 0x1F000;
  result.noStart = kClosing.find(code) != kClosing.npos;
  result.noEnd = kOpening.find(code) != kOpening.npos;
  return result;
}

}  // namespace tidewheel
