#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <string_view>

namespace tidewheel {

// What players can type.
enum class TextKind { Any, Integer, Decimal, Password };
BOOST_DESCRIBE_ENUM(TextKind, Any, Integer, Decimal, Password)

// A text that is being written: where the caret stands, what is selected, and what typing does to them.
// Places are bytes, always between two characters as readers see them.
class TextEditor {
 public:
  struct Rules {
    TextKind kind = TextKind::Any;
    int limit = 0;  // of characters, as readers count them; 0 for none
    bool lines = false;
  };

  const std::string& Text() const { return _text; }
  // The caret stays behind as many characters as before.
  void SetText(std::string text);

  size_t Caret() const { return _caret; }
  size_t SelectionStart() const { return std::min(_caret, _anchor); }
  size_t SelectionEnd() const { return std::max(_caret, _anchor); }
  bool HasSelection() const { return _caret != _anchor; }
  std::string Selected() const { return _text.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

  // In place of the selection. What the rules don't allow is left out.
  void Type(std::string_view typed, const Rules& rules);
  void EraseSelection();
  // The selection, or else the character or word before or behind the caret.
  enum class Direction { Back, Forward };
  enum class Unit { Character, Word, All };
  void Erase(Direction direction, Unit unit);

  // With `select`, the selection grows or shrinks by it.
  void Move(Direction direction, Unit unit, bool select);
  void MoveTo(size_t place, bool select);
  void SelectAll();
  void SelectWord(size_t place);

 private:
  size_t Next(size_t place) const;
  size_t Previous(size_t place) const;
  size_t WordBefore(size_t place) const;
  size_t After(size_t place, Direction direction, Unit unit) const;

  std::string _text;
  size_t _caret = 0, _anchor = 0;
};

// How many characters a reader sees.
int CountCharacters(std::string_view text);
// The byte behind so many of them.
size_t PlaceBehind(std::string_view text, int characters);

}  // namespace tidewheel
