#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace tidewheel {

// Reads the code point at `at` and moves on behind it, always by at least a byte: what is no valid UTF-8
// reads as U+FFFD, one a byte.
char32_t ReadUtf8(std::string_view text, size_t& at);
void AppendUtf8(std::string& text, char32_t code);

// Where each character of a text ends. It is what a reader takes for one: a letter with its accents, an emoji
// with all that is joined to it.
std::vector<size_t> CharacterEnds(std::string_view text);

}  // namespace tidewheel
