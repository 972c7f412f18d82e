/*
 * Words a fault as one line, and finds the line of a value by walking through the raw JSON along
 * its path. LineOf cuts the path into parts and lets JsonText enter them one by one; where a part
 * is missing, the walk ends at the last value reached.
 */
#include "engine/object/content_fault.h"

#include <algorithm>
#include <charconv>

#include "engine/json/json.h"

namespace tidewheel {
namespace {

// Goes through the text of a well-formed file, from value to value.
class JsonText {
 public:
  explicit JsonText(std::string_view text) : _text(text) { SkipBlanks(); }

  size_t Position() const { return _at; }

  // Goes to the member or element. False when it isn't there: then it stays.
  bool Enter(std::string_view name, size_t index, bool isIndex) {
    // A failed search has already run to the end of the container, so the start is kept to go back
    // to.
    size_t before = _at;
    char end = isIndex ? ']' : '}';
    if (Next() != (isIndex ? '[' : '{')) return false;
    Advance(1);
    for (size_t i = 0; Next() != end && Next() != 0; ++i) {
      bool found = isIndex && i == index;
      if (!isIndex) {
        size_t begin = _at;
        SkipValue();
        // Parsed rather than compared as raw text, so that a name written with escapes matches
        // too.
        found = Json::Parse(_text.substr(begin, _at - begin)).Text() == name;
        SkipBlanks();
        Advance(1);  // the colon
      }
      if (found) return true;
      SkipValue();
      SkipBlanks();
      if (Next() == ',') Advance(1);
    }
    _at = before;
    return false;
  }

 private:
  char Next() const { return _at < _text.size() ? _text[_at] : 0; }
  void Advance(size_t count) {
    _at = std::min(_at + count, _text.size());
    SkipBlanks();
  }
  void SkipBlanks() { _at = std::min(_text.find_first_not_of(" \t\r\n", _at), _text.size()); }
  // One round passes a string or a plain value; a bracket keeps the loop going until its depth is
  // back at 0. In [1, 2] the comma is just one more round.
  void SkipValue() {
    int depth = 0;
    do {
      char c = Next();
      if (c == '"') {
        // A backslash takes the next character with it, so an escaped quote doesn't end the
        // string.
        for (++_at; Next() != '"' && Next() != 0; ++_at) _at += Next() == '\\';
        ++_at;
      } else if (c == '{' || c == '[') {
        ++depth, ++_at;
      } else if (c == '}' || c == ']') {
        --depth, ++_at;
      } else {
        _at = std::min(_text.find_first_of("{}[]\",:", _at + 1), _text.size());
      }
    } while (depth > 0 && _at < _text.size());
  }

  std::string_view _text;
  size_t _at = 0;
};

}  // namespace

std::string ContentFault::Text() const {
  std::string text = file;
  if (line) text += ':' + std::to_string(line);
  if (!place.empty()) text += ": " + place;
  return text + ": " + problem;
}

int LineOf(std::string_view json, std::string_view path) {
  JsonText text(json);
  while (!path.empty()) {
    // ["a name"], [2], or .name
    bool isQuoted = path.starts_with("[\""), isIndex = !isQuoted && path[0] == '[';
    if (path[0] == '.') path.remove_prefix(1);
    // children[2].Image comes apart into children, [2] and Image; the dot is dropped before its
    // part is measured.
    size_t length = isQuoted  ? path.find("\"]") + 2
                    : isIndex ? path.find(']') + 1
                              : std::min(path.find_first_of(".["), path.size());
    std::string_view part = path.substr(0, length);
    path.remove_prefix(length);
    size_t index = 0;
    if (isIndex) std::from_chars(part.data() + 1, part.data() + part.size(), index);
    if (isQuoted) part = part.substr(2, part.size() - 4);
    if (!text.Enter(part, index, isIndex)) break;
  }
  // The place is that of the value, not of its name: a value that begins on the line below its
  // name gives that lower line.
  return 1 + static_cast<int>(std::ranges::count(json.substr(0, text.Position()), '\n'));
}

}  // namespace tidewheel
