/*
 * Checks the editing rules of TextEditor without a field around it: what typing lets in, and how
 * moves, erasing and selections treat characters and words. From turns a string with marks in it
 * into an editor, one operation is run, and State turns the result back into such a string for
 * comparison.
 */
#include "engine/controls/typing/text_editor.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

using Direction = TextEditor::Direction;
using Unit = TextEditor::Unit;

// With the caret as | and the other end of the selection as ^.
std::string State(const TextEditor& editor) {
  std::string text = editor.Text();
  size_t other = editor.SelectionStart() == editor.Caret() ? editor.SelectionEnd() : editor.SelectionStart();
  if (!editor.HasSelection()) return text.insert(editor.Caret(), "|");
  // The mark further back goes in first; otherwise the other one would shift its position.
  if (other > editor.Caret()) return text.insert(other, "^").insert(editor.Caret(), "|");
  return text.insert(editor.Caret(), "|").insert(other, "^");
}
TextEditor From(std::string state) {
  size_t anchor = state.find('^');
  if (anchor != std::string::npos) state.erase(anchor, 1);
  size_t caret = state.find('|');
  state.erase(caret, 1);
  // The caret's mark was still in the string when the anchor was found: a|bc^d gives 4 at first,
  // then 3 in abcd.
  if (anchor != std::string::npos && anchor > caret) --anchor;
  TextEditor editor;
  editor.SetText(state);
  editor.MoveTo(anchor == std::string::npos ? caret : anchor, false);
  editor.MoveTo(caret, true);
  return editor;
}

// A minus passes at the very start alone, so --7 before 12 gives -712, and nothing passes in front
// of an existing minus. The limit counts characters as seen, a joined family emoji being one,
// after the selection is removed. Text already longer than the limit isn't cut.
TEST(TextEditor, TakesWhatTheRulesAllow) {
  struct {
    const char *before, *typed;
    TextEditor::Rules rules;
    const char* after;
  } cases[] = {
      {"win|!", "ner", {}, "winner|!"},
      {"^all|", "x", {}, "x|"},
      {"a|", "b\nc\td\x01", {}, "abcd|"},
      {"a|", "b\nc", {.lines = true}, "ab\nc|"},
      {"12|", "a3-4.5", {.kind = TextKind::Integer}, "12345|"},
      {"|12", "--7", {.kind = TextKind::Integer}, "-7|12"},
      {"|-12", "-7", {.kind = TextKind::Integer}, "|-12"},
      {"1|", ".2.3", {.kind = TextKind::Decimal}, "1.23|"},
      {"一|", "二三四", {.limit = 3}, "一二三|"},
      {"👍|", "👨‍👩‍👧‍👦👍🏽x", {.limit = 3}, "👍👨‍👩‍👧‍👦👍🏽|"},
      {"^old|", "newer", {.limit = 3}, "new|"},
      {"toolong|", "x", {.limit = 3}, "toolong|"},
  };
  for (auto& c : cases) {
    TextEditor editor = From(c.before);
    editor.Type(c.typed, c.rules);
    EXPECT_EQ(State(editor), c.after) << c.before << " + " << c.typed;
  }
}

// Positions are bytes, yet SetText keeps the caret by what is read: with 脏话 replaced by ** it goes
// from byte 8 to byte 4, still between a and b. A move that doesn't extend a selection goes to the
// end of it on that side, not one step on.
TEST(TextEditor, MovesAndErasesByWhatReadersSee) {
  struct {
    const char* before;
    void (*act)(TextEditor&);
    const char* after;
  } cases[] = {
      {"a👨‍👩‍👧‍👦|b", [](auto& e) { e.Erase(Direction::Back, Unit::Character); }, "a|b"},
      {"a|é", [](auto& e) { e.Erase(Direction::Forward, Unit::Character); }, "a|"},
      {"a^bc|d", [](auto& e) { e.Erase(Direction::Forward, Unit::Character); }, "a|d"},
      {"|a", [](auto& e) { e.Erase(Direction::Back, Unit::Character); }, "|a"},
      {"good luck  |now", [](auto& e) { e.Erase(Direction::Back, Unit::Word); }, "good |now"},
      {"good |luck now", [](auto& e) { e.Erase(Direction::Forward, Unit::Word); }, "good |now"},
      {"中文|", [](auto& e) { e.Move(Direction::Back, Unit::Character, false); }, "中|文"},
      {"中文|", [](auto& e) { e.Move(Direction::Back, Unit::Character, true); }, "中|文^"},
      {"a^bc|d", [](auto& e) { e.Move(Direction::Back, Unit::Character, false); }, "a|bcd"},
      {"a|bc^d", [](auto& e) { e.Move(Direction::Forward, Unit::Character, false); }, "abc|d"},
      {"good l|uck", [](auto& e) { e.SelectWord(e.Caret()); }, "good ^luck|"},
      {"good\nluck|\nnow", [](auto& e) { e.SelectWord(e.Caret()); }, "good\n^luck|\nnow"},
      {"", [](auto& e) { e.SelectWord(5); }, "|"},
      {"脏话 a|b", [](auto& e) { e.SetText("** ab"); }, "** a|b"},
      {"long|", [](auto& e) { e.SetText("l"); }, "l|"},
  };
  for (auto& c : cases) {
    // From needs a | in its string, since erase throws at npos, so the empty case gets one.
    TextEditor editor = From(*c.before ? c.before : "|");
    c.act(editor);
    EXPECT_EQ(State(editor), c.after) << c.before;
  }
}

}  // namespace
}  // namespace tidewheel
