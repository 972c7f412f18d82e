/*
 * Keeps a text in UTF-8 with a caret and an anchor, byte offsets between which the selection lies.
 * After works out where a step leads; Move takes the caret there, while Erase puts the anchor
 * there and removes what is between. Nobody is told of changes: the owner reads the text again
 * after a call.
 */
#include "engine/controls/typing/text_editor.h"

#include <algorithm>
#include <utility>

#include "engine/text/characters.h"

namespace tidewheel {
namespace {

// A text without a limit of its own ends here, whatever is pasted.
constexpr int most = 10'000;

// Whatever isn't a blank or a line break counts as part of a word, punctuation too. The place is a
// copy, so reading doesn't move the caller's.
bool IsWord(std::string_view text, size_t place) {
  constexpr char32_t ideographicSpace = 0x3000;
  char32_t code = ReadUtf8(text, place);
  return code != '\n' && code != ' ' && code != '\t' && code != ideographicSpace;
}

// Where what begins here ends: a word, or what lies between words.
size_t EndOf(std::string_view text, size_t place, bool word) {
  while (place < text.size() && IsWord(text, place) == word) ReadUtf8(text, place);
  return place;
}

// Whether it may come behind the new text, which goes into the old one at the caret.
bool Allows(const TextEditor::Rules& rules, char32_t code, bool isFirst, std::string_view added,
            std::string_view text) {
  if (code == '\n') return rules.lines;
  if (code < ' ' || code == 0x7f) return false;
  if (rules.kind != TextKind::Integer && rules.kind != TextKind::Decimal) return true;
  // Nothing may come before a minus that is already there.
  if (isFirst && text.starts_with('-')) return false;
  if (code >= '0' && code <= '9') return true;
  if (code == '-') return isFirst && added.empty();
  // Looks at both texts, so pasting "1.2.3" into an empty decimal field gives "1.23".
  bool hasPoint = added.find('.') != std::string_view::npos || text.find('.') != std::string_view::npos;
  return code == '.' && rules.kind == TextKind::Decimal && !hasPoint;
}

}  // namespace

int CountCharacters(std::string_view text) { return static_cast<int>(CharacterEnds(text).size()); }

size_t PlaceBehind(std::string_view text, int characters) {
  const std::vector<size_t> ends = CharacterEnds(text);
  // A negative number gives the start of the text, one that is too large its end.
  const size_t count = std::min(static_cast<size_t>(std::max(characters, 0)), ends.size());
  return count == 0 ? 0 : ends[count - 1];
}

void TextEditor::SetText(std::string text) {
  auto moved = [&](size_t place) {
    return PlaceBehind(text, CountCharacters(std::string_view(_text).substr(0, place)));
  };
  // Keeps the number of characters before the caret, not the bytes: behind "né", at byte 3, it
  // goes to byte 2 of "nero". Both places need the old text, so that is replaced last.
  _caret = moved(_caret);
  _anchor = moved(_anchor);
  _text = std::move(text);
}

void TextEditor::Type(std::string_view typed, const Rules& rules) {
  // Goes first, so that the room it frees counts towards the limit.
  EraseSelection();
  int left = (rules.limit > 0 ? rules.limit : most) - CountCharacters(_text);
  std::string added;
  for (size_t start = 0; size_t end : CharacterEnds(typed)) {
    if (left <= 0) break;
    std::string_view character = typed.substr(start, end - start);
    start = end;
    size_t first = 0;
    // A refused character is left out without using up the limit, and the rest is still tried.
    if (!Allows(rules, ReadUtf8(character, first), _caret == 0, added, _text)) continue;
    added += character;
    --left;
  }
  _text.insert(_caret, added);
  _caret = _anchor = _caret + added.size();
}

void TextEditor::EraseSelection() {
  size_t start = SelectionStart();
  _text.erase(start, SelectionEnd() - start);
  _caret = _anchor = start;
}

void TextEditor::Erase(Direction direction, Unit unit) {
  // Without a selection, the step itself becomes one. An existing selection is erased alone,
  // whatever the direction and unit.
  if (!HasSelection()) _anchor = After(_caret, direction, unit);
  EraseSelection();
}

void TextEditor::Move(Direction direction, Unit unit, bool select) {
  if (HasSelection() && !select && unit == Unit::Character) {
    // Leaves the selection at its edge instead of taking a step from the caret.
    MoveTo(direction == Direction::Back ? SelectionStart() : SelectionEnd(), false);
  } else {
    MoveTo(After(_caret, direction, unit), select);
  }
}

void TextEditor::MoveTo(size_t place, bool select) {
  _caret = std::min(place, _text.size());
  if (!select) _anchor = _caret;
}

void TextEditor::SelectAll() {
  _anchor = 0;
  _caret = _text.size();
}

void TextEditor::SelectWord(size_t place) {
  _anchor = _caret = std::min(place, _text.size());
  // In "one two", place 5 selects from 4 to 7. Place 3, just behind "one", still selects that
  // word.
  if (_anchor > 0 && IsWord(_text, Previous(_anchor))) _anchor = WordBefore(_anchor);
  _caret = EndOf(_text, _caret, true);
}

size_t TextEditor::Next(size_t place) const {
  const std::vector<size_t> ends = CharacterEnds(_text);
  auto next = std::ranges::upper_bound(ends, place);
  // Stays where it is at the end of the text.
  return next == ends.end() ? place : *next;
}

size_t TextEditor::Previous(size_t place) const {
  const std::vector<size_t> ends = CharacterEnds(_text);
  auto next = std::ranges::lower_bound(ends, place);
  // In "añb" characters end at 1, 3 and 4. From 3, the first end not before it is 3 itself, and
  // the one before that gives 1.
  return next == ends.begin() ? 0 : *std::prev(next);
}

// Where the last word that begins before this place does; 0 when there is none.
size_t TextEditor::WordBefore(size_t place) const {
  size_t start = 0;
  bool wasWord = false;
  // Characters are read forwards only, so the search runs from the start and keeps the last change
  // from blank to word.
  for (size_t at = 0; at < place; ReadUtf8(_text, at)) {
    bool isWord = IsWord(_text, at);
    if (isWord && !wasWord) start = at;
    wasWord = isWord;
  }
  return start;
}

size_t TextEditor::After(size_t place, Direction direction, Unit unit) const {
  bool isForward = direction == Direction::Forward;
  if (unit == Unit::All) return isForward ? _text.size() : 0;
  if (unit == Unit::Character) return isForward ? Next(place) : Previous(place);
  if (!isForward) return WordBefore(place);
  // Passes the rest of the word and then the gap: in "one two", from 0 over 3 to 4.
  return EndOf(_text, EndOf(_text, place, true), false);
}

}  // namespace tidewheel
