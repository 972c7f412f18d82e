#pragma once

#include "engine/controls/control.h"
#include "engine/controls/touch/input.h"
#include "engine/controls/typing/text_editor.h"
#include "engine/controls/typing/text_marks.h"
#include "engine/object/scene_event.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

// A text that players write. A tap begins it; Enter, or a touch elsewhere, ends it.
class InputField : public Control, public IPointerClick, public IPointerDrag, public ITextReceiver {
 public:
  InputField();

  const std::string& GetText() const { return value; }
  // Tells of it if that is a change, as typing does. What players may write doesn't bind it.
  void SetText(const std::string& text);
  TextKind GetKind() const { return kind; }
  void SetKind(TextKind to);
  // In characters; 0 for none.
  void SetLimit(int characters) { limit = characters; }

  bool IsEdited() const { return _isEdited; }
  void BeginEdit();
  void EndEdit();

  SceneEvent<std::string>& ValueChanged() { return changed; }
  // Before the first character is typed: the text may still be replaced by one that is easier to write.
  SceneEvent<>& Begun() { return begun; }
  // Enter was pressed; the end follows. Where Enter begins a new line, there is no such thing.
  SceneEvent<std::string>& Submitted() { return submitted; }
  SceneEvent<std::string>& Ended() { return ended; }

  void PointerClicked(const PointerEvent& event) override;
  // Selects. Where nothing is being written, a finger may be about to scroll what the field lies in.
  bool WantsDrag(const PointerEvent&) override { return _isEdited; }
  void DragBegun(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;

  void TextTyped(const std::string& text) override;
  void TextEdited(const std::string& text) override;
  void KeyPressed(const InputEvent& event) override;
  void FocusLost() override;

 private:
  void Created() override;
  void Disabled() override;

  void BeginAt(size_t place);
  bool MayWrite();
  void Press(KeyCode key, bool shift, bool control);
  void Copy();
  void MoveLine(bool up, bool select);
  void Edited();
  void Show();
  void ShowMarks();
  void Scroll(const Rect& caret);
  std::string Shown() const;
  size_t ShownSize(std::string_view part) const;
  size_t PlaceAt(Vector2 screen) const;
  size_t PlaceOf(size_t shown) const;

  std::string value;
  TextKind kind = TextKind::Any;
  int limit = 0;
  bool lines = false;  // whether it can have several
  Ref<Text> label;
  Ref<Object> placeholder;       // shown while the text is empty
  Color caretColor{0, 0, 0, 0};  // that of the text, while it is transparent
  Color selectionColor{0.3f, 0.6f, 1, 0.4f};
  SceneEvent<> begun;
  SceneEvent<std::string> changed, submitted, ended;

  bool _isEdited = false;
  TextEditor _editor;
  std::string _undecided;  // of an input method
  // Fields, so that the copy of one that is being edited isn't:
  Ref<TextMarks> _marks;
  Vector2 _home;  // of the label, which moves when its text is too long

  BOOST_DESCRIBE_CLASS(InputField, (Control), (SetText, BeginEdit, EndEdit), (),
                       (value, kind, limit, lines, label, placeholder, caretColor, selectionColor, begun,
                        changed, submitted, ended, _marks, _home))
};

}  // namespace tidewheel
