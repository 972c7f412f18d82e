#pragma once

#include "engine/controls/touch/pointer.h"
#include "engine/panels/panel_skin.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

// clang-format off
enum class PanelKind {
  Panel, Row, Column, BoxedRow, BoxedColumn, Window,
  Space, Label, Button, TextArea, TextField, Toggle, ScrollBar,
};
// clang-format on
BOOST_DESCRIBE_ENUM(PanelKind, Panel, Row, Column, BoxedRow, BoxedColumn, Window, Space, Label, Button,
                    TextArea, TextField, Toggle, ScrollBar)

// What stays of a panel's control or group from one step to the next: its objects, and what the user did.
class PanelPiece : public Component, public IPointerDrag {
 public:
  static PanelPiece& Make(PanelKind kind, Object& parent);

  PanelKind Kind() const { return _kind; }
  // The one that stood at the next place of this group, if it is of this kind; otherwise a new one.
  PanelPiece& Next(PanelKind kind);
  void Show(const PanelLook& look);
  void SetText(std::string_view text) { _text->SetText(std::string(text)); }

  // Whether the user has clicked or changed it since this was last asked.
  bool TakeUse() { return std::exchange(_isUsed, false); }
  Vector2 TakeDrag() { return std::exchange(_dragged, {}); }

  // After a step: ends what was not named in it, and gives the size that the rest needs.
  Vector2 Measure();
  // From the upper left corner of its group.
  void Arrange(Rect rect);
  // Where a panel's automatic layout begins: below that of the panels before it.
  void SetTop(float top) { _top = top; }

  bool WantsDrag(const PointerEvent&) override { return _kind == PanelKind::Window; }
  void Dragged(const PointerEvent& event) override;

  Vector2 least;
  std::optional<Rect> at;

 private:
  void Build();
  void AddText(Object& parent, float left);
  void AddMark(Object& parent, const CanvasBox& box);
  template <class Happening>
  void NoteUse(Happening& event);
  bool IsRow() const { return _kind == PanelKind::Row || _kind == PanelKind::BoxedRow; }
  bool Stretches() const;
  float Padding() const;
  float TitleHeight() const;

  PanelKind _kind = PanelKind::Space;
  Ref<Image> _ground, _mark;
  Ref<Text> _text;
  std::vector<Ref<PanelPiece>> _members;
  size_t _named = 0;  // of these, in this step
  bool _isUsed = false;
  Vector2 _dragged, _wanted, _content;
  float _top = 0;

  BOOST_DESCRIBE_CLASS(PanelPiece, (Component), (), (), ())
};

}  // namespace tidewheel
