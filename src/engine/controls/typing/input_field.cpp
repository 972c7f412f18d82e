/*
 * Joins the player's input, a TextEditor and the label that shows the text. Typing and keys change
 * the editor, Edited copies its text into value, and Show brings the label, placeholder and marks
 * up to date. Writing begins in BeginAt, which takes the input focus; EndEdit just gives that up,
 * and FocusLost does the real ending. Places are byte offsets into value, which ShownSize and
 * PlaceOf convert to and from those in the label, since a password is shown as dots.
 */
#include "engine/controls/typing/input_field.h"

#include "engine/controls/typing/text_places.h"
#include "engine/object/world.h"
#include "engine/ui/graphics/mask.h"

namespace tidewheel {
namespace {

constexpr std::string_view dot = "•";
constexpr float caretWidth = 2;

using Direction = TextEditor::Direction;
using Unit = TextEditor::Unit;

Rect Around(const Rect& a, const Rect& b) {
  float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

}  // namespace

InputField::InputField() {
  pressedZoom = 1;
  pressedTint = {0.9f, 0.9f, 0.9f};
}

void InputField::Created() {
  _editor.SetText(value);
  if (label) {
    label->tags = false;
    label->wrap = lines;
    label->overflow = TextOverflow::Show;
    // A copy brings its marks and home along. Its label may have been copied while scrolled away,
    // so its position then can't be taken for the home.
    if (!_marks) _home = label->GetObject().AnchoredPosition();
    // The label lets its text run over, and the mask on its parent cuts that off.
    if (Object* window = label->GetObject().Parent()) window->GetOrAdd<Mask>();
  }
  Show();
}

void InputField::Disabled() {
  Control::Disabled();
  EndEdit();
}

void InputField::SetText(const std::string& text) {
  if (text == value) return;
  _editor.SetText(text);
  Edited();
}

void InputField::SetKind(TextKind to) {
  kind = to;
  Show();
}

void InputField::BeginEdit() { BeginAt(value.size()); }

void InputField::BeginAt(size_t place) {
  if (_isEdited || !IsInteractable()) return;
  // Set before any callback runs, so that a handler that begins the edit again returns at once.
  _isEdited = true;
  Input::Get().SetFocus(this);
  std::string before = value;
  begun.Raise();
  // A number is written anew, a text is mended.
  if (kind == TextKind::Integer || kind == TextKind::Decimal) {
    _editor.SelectAll();
  } else {
    // The place was found in the old text. If a handler of begun replaced that, it means nothing
    // any more and the caret goes to the end.
    _editor.MoveTo(value == before ? place : value.size(), false);
  }
  Show();
}

void InputField::EndEdit() {
  // The focus comes back through FocusLost, so Enter, Escape, a touch elsewhere and disabling all
  // end in the same way.
  if (_isEdited) Input::Get().SetFocus(nullptr);
}

void InputField::FocusLost() {
  _isEdited = false;
  // Undecided text was never part of value and is dropped here. Handlers are called last and find
  // the field already closed.
  _undecided.clear();
  Show();
  ended.Raise(value);
}

// It may have been closed to players while one was writing.
bool InputField::MayWrite() {
  if (!IsInteractable()) EndEdit();
  // False also when EndEdit has just run, as FocusLost clears the flag.
  return _isEdited;
}

void InputField::TextTyped(const std::string& text) {
  if (!MayWrite()) return;
  _undecided.clear();
  _editor.Type(text, {kind, limit, lines});
  Edited();
}

void InputField::TextEdited(const std::string& text) {
  if (!MayWrite()) return;
  // The undecided text takes the place of the selection, which leaves value at once and is told as
  // a change. An empty text leaves the selection alone.
  if (!text.empty()) _editor.EraseSelection();
  _undecided = text;
  Edited();
}

void InputField::Edited() {
  // Compared before value is overwritten. Moves of the caret come through here too, and are drawn
  // without being told as changes.
  bool isChange = _editor.Text() != value;
  value = _editor.Text();
  Show();
  if (isChange) changed.Raise(value);
}

void InputField::KeyPressed(const InputEvent& event) {
  // Until it has decided, the input method has the keys.
  if (MayWrite() && _undecided.empty()) Press(event.key, event.shift, event.control);
}

void InputField::Press(KeyCode key, bool shift, bool control) {
  Unit unit = control ? Unit::Word : Unit::Character;
  switch (key) {
    case KeyCode::Left:
      _editor.Move(Direction::Back, unit, shift);
      break;
    case KeyCode::Right:
      _editor.Move(Direction::Forward, unit, shift);
      break;
    case KeyCode::Up:
    case KeyCode::Down:
      MoveLine(key == KeyCode::Up, shift);
      break;
    case KeyCode::Home:
      _editor.Move(Direction::Back, Unit::All, shift);
      break;
    case KeyCode::End:
      _editor.Move(Direction::Forward, Unit::All, shift);
      break;
    case KeyCode::Backspace:
      _editor.Erase(Direction::Back, unit);
      break;
    case KeyCode::Delete:
      _editor.Erase(Direction::Forward, unit);
      break;
    case KeyCode::A:
      if (control) _editor.SelectAll();
      break;
    case KeyCode::C:
      if (control) Copy();
      break;
    case KeyCode::X:
      // Copy refuses a password, so cutting one would lose the text without keeping it anywhere.
      if (!control || kind == TextKind::Password) break;
      Copy();
      _editor.EraseSelection();
      break;
    case KeyCode::V:
      // Pasted text keeps to the same rules as typed text.
      if (control) _editor.Type(Input::Get().GetDisplay().GetClipboard(), {kind, limit, lines});
      break;
    case KeyCode::Enter:
      if (lines) {
        _editor.Type("\n", {kind, limit, lines});
        break;
      }
      submitted.Raise(value);
      return EndEdit();
    case KeyCode::Escape:
    case KeyCode::Back:
      return EndEdit();
    default:
      return;
  }
  Edited();
}

void InputField::Copy() {
  if (_editor.HasSelection() && kind != TextKind::Password)
    Input::Get().GetDisplay().SetClipboard(_editor.Selected());
}

void InputField::MoveLine(bool up, bool select) {
  if (!lines || !label) return _editor.Move(up ? Direction::Back : Direction::Forward, Unit::All, select);
  const TextLayout& layout = label->GetLayout();
  Rect caret = CaretAt(layout, _editor.Caret());
  float middle = caret.y + caret.height / 2;
  // Up is positive: a caret at y 40 with height 20 has its middle at 50, so up looks at 70 and
  // down at 30.
  _editor.MoveTo(PlaceOf(OffsetAt(layout, {caret.x, up ? middle + caret.height : middle - caret.height})),
                 select);
}

void InputField::PointerClicked(const PointerEvent& event) {
  if (!IsInteractable()) return;
  size_t place = PlaceAt(event.screen);
  // The click that begins the writing also sets the caret; those that follow select.
  if (!_isEdited) return BeginAt(place);
  if (event.clicks > 2) {
    _editor.SelectAll();
  } else if (event.clicks == 2) {
    _editor.SelectWord(place);
  } else {
    _editor.MoveTo(place, false);
  }
  Show();
}

// Starts from where the finger went down, so that what it passed before this counted as a drag is
// selected too.
void InputField::DragBegun(const PointerEvent& event) { _editor.MoveTo(PlaceAt(event.pressed), false); }

void InputField::Dragged(const PointerEvent& event) {
  _editor.MoveTo(PlaceAt(event.screen), true);
  Show();
}

std::string InputField::Shown() const {
  std::string text = value;
  text.insert(_editor.Caret(), _undecided);
  if (kind != TextKind::Password) return text;
  std::string dots;
  for (int i = CountCharacters(text); i > 0; --i) dots += dot;
  return dots;
}

size_t InputField::ShownSize(std::string_view part) const {
  // A dot takes three bytes. In the password "añb", the first two characters end at byte 3 of
  // value but at byte 6 of what is shown; PlaceOf goes the other way, from 6 to 3.
  return kind == TextKind::Password ? CountCharacters(part) * dot.size() : part.size();
}

size_t InputField::PlaceOf(size_t shown) const {
  return kind == TextKind::Password ? PlaceBehind(value, static_cast<int>(shown / dot.size())) : shown;
}

size_t InputField::PlaceAt(Vector2 screen) const {
  std::optional<Vector2> at = label ? PointOn(label->GetObject(), screen) : std::nullopt;
  // Without a label, or with one seen from the edge, the end of the text is taken.
  return at ? PlaceOf(OffsetAt(label->GetLayout(), *at)) : value.size();
}

void InputField::Show() {
  std::string text = Shown();
  if (placeholder) placeholder->SetActive(text.empty());
  if (!label) return;
  // Must come before the marks, which are placed by the label's layout.
  label->SetText(text);
  ShowMarks();
}

void InputField::ShowMarks() {
  if (_marks) _marks->GetObject().SetActive(_isEdited);
  if (!_isEdited) {
    if (_marks) label->GetObject().SetAnchoredPosition(_home);
    return;
  }
  if (!_marks) _marks = World::Get().Make("Marks", &label->GetObject()).Add<TextMarks>();
  _marks->SetColors(caretColor.a > 0 ? caretColor : label->GetColor(), selectionColor);

  const TextLayout& layout = label->GetLayout();
  auto shown = [&](size_t place) { return ShownSize(std::string_view(value).substr(0, place)); };
  // With value "ab", the caret at 1 and "xyz" undecided, the label shows "axyzb": the line goes
  // under 1 to 4 and the caret is drawn at 4.
  size_t undecided = shown(_editor.Caret()), place = undecided + ShownSize(_undecided);
  Rect caret = CaretAt(layout, place);
  std::vector<Rect> boxes = BoxesOf(layout, shown(_editor.SelectionStart()), shown(_editor.SelectionEnd()));
  for (Rect line : BoxesOf(layout, undecided, place)) {
    line.height = caretWidth;
    boxes.push_back(line);
  }
  caret.width = caretWidth;
  _marks->Set(caret, std::move(boxes));
  Scroll(caret);
}

// Moves a text that is too long for its box so that the caret is seen in it.
void InputField::Scroll(const Rect& caret) {
  Object& object = label->GetObject();
  // Beginning with the caret gives an empty text an extent too, and counts a caret that stands
  // behind the last letter.
  Rect box = object.LocalRect(), all = caret;
  for (const TextLine& line : label->GetLayout().lines) all = Around(all, line.place);
  struct Span {
    float start, length;
    float End() const { return start + length; }
  };
  auto moved = [](float moved, Span box, Span caret, Span all) {
    if (all.length <= box.length) return 0.f;
    // With a box from 0 to 100, a text from 0 to 150 and the caret from 120 to 122, an offset of 0
    // becomes -22, which just shows the caret. The next line keeps it between -50 and 0, so no gap
    // opens at either end.
    moved = std::max(std::min(moved, box.End() - caret.End()), box.start - caret.start);
    return std::max(std::min(moved, box.start - all.start), box.End() - all.End());
  };
  // Goes on from the present offset, so the text stays still while the caret moves inside the box.
  Vector2 now = object.AnchoredPosition() - _home;
  now.x = moved(now.x, {box.x, box.width}, {caret.x, caret.width}, {all.x, all.width});
  now.y = moved(now.y, {box.y, box.height}, {caret.y, caret.height}, {all.y, all.height});
  object.SetAnchoredPosition(_home + now);
}

}  // namespace tidewheel
