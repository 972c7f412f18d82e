#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace tidewheel {

// Reads the code point at `at` and moves on behind it, always by at least a byte: what is no valid UTF-8
// reads as U+FFFD, one a byte.
char32_t ReadUtf8(std::string_view text, size_t& at);
void AppendUtf8(std::string& text, char32_t code);

// What a reader takes for one character: a letter with its accents, an emoji with all that is joined to it.
struct Character {
  std::array<char32_t, 12> codes;  // without selectors, joiners of letters and whatever else is invisible
  uint8_t count = 0;               // 0: nothing to see
  bool emoji = false;              // a picture by its nature, or because a selector asks for one
  uint32_t bytes = 0;              // its length in the text
};

// The character at the beginning of a text that is not empty. `joined` false takes an emoji alone, for fonts
// that have no picture of the whole sequence.
Character ReadCharacter(std::string_view text, bool joined = true);

// Where a line may end.
struct LineBreaking {
  bool space = false;
  bool wide = false;     // Chinese characters and pictures: a line may end before and after them
  bool noStart = false;  // closing marks, which stay with what they close
  bool noEnd = false;    // opening marks
};
LineBreaking LineBreakingOf(char32_t code);

}  // namespace tidewheel
