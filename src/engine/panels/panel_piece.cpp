/*
 * Builds the pieces of panels and lays them out, keeping their objects from one pass to the next.
 * Next finds or makes the member for the next place, Measure works out wanted sizes from the
 * innermost members outwards, and Arrange hands out the room from the outside in. The order
 * matters: Measure destroys members that weren't named since the last Measure, and Arrange relies
 * on the sizes it stored. Clicks, changes and drags are only noted, in _isUsed and _dragged.
 */
#include "engine/panels/panel_piece.h"

#include "engine/controls/button.h"
#include "engine/controls/slider.h"
#include "engine/controls/typing/input_field.h"
#include "engine/object/world.h"

namespace tidewheel {
namespace {

constexpr float gap = 4, inset = 6, markSize = 16;
constexpr CanvasBox whole{.anchorMin = {0, 0}, .anchorMax = {1, 1}};

Object& MakePart(std::string name, Object& parent, const CanvasBox& box) {
  Object& part = World::Get().Make(std::move(name), &parent);
  part.SetBox(box);
  return part;
}

// Sets a field that only scenes can name.
template <class T>
void SetField(Component& component, std::string_view name, T value) {
  *static_cast<T*>(component.Type().Field(name)->address(component)) = value;
}

}  // namespace

PanelPiece& PanelPiece::Make(PanelKind kind, Object& parent) {
  Object& object = MakePart({}, parent, whole);
  object.SetActive(false);  // until its control has all fields
  auto& piece = object.Add<PanelPiece>();
  piece._kind = kind;
  piece.Build();
  object.SetActive(true);
  return piece;
}

template <class Happening>
void PanelPiece::NoteUse(Happening& event) {
  event.Subscribe(*this, [this] { _isUsed = true; }).EndWith(*this);
}

void PanelPiece::Build() {
  using enum PanelKind;
  Object& object = GetObject();
  if (_kind != Panel && _kind != Row && _kind != Column && _kind != Space && _kind != Label)
    _ground = object.Add<Image>();
  switch (_kind) {
    case Label:
      _text = object.Add<Text>();
      _text->alignY = TextAlignY::Middle;
      break;
    case Window:
      AddText(object, inset);
      _text->alignX = TextAlignX::Center;
      _text->alignY = TextAlignY::Top;
      break;
    case TextArea:
      AddText(object, inset);
      _text->alignY = TextAlignY::Top;
      break;
    case Button:
      AddText(object, inset);
      _text->alignX = TextAlignX::Center;
      // Inside this method the plain name Button is the enum's value, so the control needs its
      // namespace.
      NoteUse(object.Add<tidewheel::Button>().Clicked());
      break;
    case Toggle:
      AddMark(object, {{0, 0.5f}, {0, 0.5f}, {0, 0.5f}, {inset, 0}, {markSize, markSize}});
      AddText(object, markSize + 2 * inset);
      NoteUse(object.Add<tidewheel::Button>().Clicked());
      break;
    case TextField: {
      AddText(object, inset);
      auto& field = object.Add<InputField>();
      SetField(field, "label", _text);
      NoteUse(field.ValueChanged());
      break;
    }
    case ScrollBar: {
      CanvasBox track = whole;
      // The track ends 16 short of the bar at top and bottom. The handle is 32 high, so with its
      // centre on an end of the track it just reaches the edge of the bar.
      track.size = {0, -2 * markSize};
      AddMark(MakePart("Track", object, track), {.size = {markSize - gap, 2 * markSize}});
      auto& slider = object.Add<Slider>();
      SetField(slider, "end", SliderEnd::Bottom);
      SetField(slider, "handle", Ref(_mark->GetObject()));
      // SetField writes through a void pointer as the type of its argument, which must be exactly
      // the field's: a plain 1 would write an int.
      SetField(slider, "pressedZoom", 1.f);
      NoteUse(slider.ValueChanged());
      break;
    }
    default:
      break;
  }
  if (!_text) return;
  _text->tags = false;
  _text->SetTakesPointer(false);
}

// Leaves `left` free on the left and inset on the right. For a toggle, left is 16 + 12 = 28: the
// box is 34 narrower than its parent and moved by 11, so it runs from 28 to 6 before the right
// edge.
void PanelPiece::AddText(Object& parent, float left) {
  CanvasBox box = whole;
  box.position = {(left - inset) / 2, 0};
  box.size = {-left - inset, -inset};
  _text = MakePart("Text", parent, box).Add<Text>();
  _text->alignY = TextAlignY::Middle;
}

void PanelPiece::AddMark(Object& parent, const CanvasBox& box) {
  _mark = MakePart("Mark", parent, box).Add<Image>();
}

// Members are matched by place alone. If a label and a button were named before and now only a
// button, the label in the first place is destroyed and a new button made there; Measure then
// drops the old button. The kind must therefore be compared, and an emptied Ref is filled again.
PanelPiece& PanelPiece::Next(PanelKind kind) {
  if (_named == _members.size()) _members.emplace_back();
  Ref<PanelPiece>& member = _members[_named++];
  if (member && member->_kind != kind) member->GetObject().DestroyNow();
  if (!member) member = Make(kind, GetObject());
  return *member;
}

void PanelPiece::Show(const PanelLook& look) {
  using enum PanelKind;
  if (_text) {
    _text->size = look.textSize;
    _text->SetColor(look.text);
  }
  if (_mark) _mark->SetColor(look.mark);
  if (!_ground) return;
  bool isSunk = _kind == TextArea || _kind == TextField || _kind == ScrollBar || _kind == Toggle;
  _ground->SetColor(_kind == Button ? look.button : isSunk ? look.field : look.box);
}

void PanelPiece::Dragged(const PointerEvent& event) {
  // Both points are taken on the parent, so the movement is in its units whatever the scale on
  // screen. The flipped y makes downward positive, as in the rects of Arrange.
  const Object& group = *GetObject().Parent();
  auto now = PointOn(group, event.screen), before = PointOn(group, event.screen - event.moved);
  if (now && before) _dragged = _dragged + (*now - *before) * Vector2{1, -1};
}

bool PanelPiece::Stretches() const {
  return !at && (_kind == PanelKind::Button || _kind == PanelKind::TextArea);
}

float PanelPiece::Padding() const { return _ground || _kind == PanelKind::Panel ? inset : 0; }

float PanelPiece::TitleHeight() const { return _kind == PanelKind::Window ? _text->WantedSize().y : 0; }

Vector2 PanelPiece::Measure() {
  // Resetting _named lets the next pass start at the first place. A second Measure without any
  // Next in between would destroy all members.
  for (size_t i = _named; i < _members.size(); ++i) _members[i]->GetObject().DestroyNow();
  _members.resize(std::exchange(_named, 0));

  float along = 0, across = 0;
  for (auto& member : _members) {
    Vector2 size = member->Measure();
    // Placed members are measured for their own layout but take no room here.
    if (member->at) continue;
    // From here x runs along the layout. In a column, members of 50 by 20 and 80 by 30 give along
    // 20 + 4 + 30 = 54 and across 80.
    if (!IsRow()) std::swap(size.x, size.y);
    along += size.x + gap;
    if (member->_kind != PanelKind::Space) across = std::max(across, size.y);
  }
  along = std::max(along - gap, 0.f);
  _content = IsRow() ? Vector2{along, across} : Vector2{across, along};

  Vector2 need;
  if (along > 0) need = _content + Vector2{2, 2} * Padding() + Vector2{0, TitleHeight()};
  if (_kind == PanelKind::ScrollBar) need = {markSize, 4 * markSize};
  if (_text) {
    Vector2 text = _text->WantedSize();
    if (_kind == PanelKind::TextField) text.x = 3 * _text->size;  // it doesn't grow with what is written
    // The text's box has a negative size, which is the margin it leaves: 12 by 6 in a button. A
    // label is its own text and has none.
    Vector2 margin = _kind == PanelKind::Label ? Vector2() : _text->GetObject().GetBox().size * -1;
    need = {std::max(need.x, text.x + margin.x), std::max({need.y, text.y + margin.y, _text->size * 1.8f})};
  }
  return _wanted = {std::max(need.x, least.x), std::max(need.y, least.y)};
}

void PanelPiece::Arrange(Rect rect) {
  CanvasBox box{.anchorMin = {0, 1}, .anchorMax = {0, 1}, .size = {rect.width, rect.height}};
  // The rect counts down from the parent's top left corner, the canvas up: {10, 20, 100, 40} has
  // its centre at 60, 40 and gets the position 60, -40.
  box.position = rect.Center() * Vector2{1, -1};
  if (box != GetObject().GetBox()) GetObject().SetBox(box);

  const float padding = Padding();
  Rect room{padding, padding + TitleHeight() + _top, rect.width - 2 * padding, rect.height - 2 * padding};
  if (_kind == PanelKind::Panel) room.width = _content.x;
  auto stretching = std::ranges::count_if(_members, [](auto& member) { return member->Stretches(); });
  for (auto& member : _members) {
    Vector2 size = member->_wanted;
    if (auto& fixed = member->at) {
      // A window grows beyond its given size when its content needs more; other placed members get
      // exactly that size.
      if (member->_kind != PanelKind::Window) size = {};
      member->Arrange({fixed->x, fixed->y, std::max(fixed->width, size.x), std::max(fixed->height, size.y)});
    } else if (IsRow()) {
      // Room left over is shared evenly: 300 wide with content of 200 and two stretching members
      // gives each 50 more. room.width stays the same while room.x moves on, so the shares are
      // equal.
      if (member->Stretches()) size.x += (room.width - _content.x) / static_cast<float>(stretching);
      member->Arrange({room.x, room.y, size.x, room.height});
      room.x += size.x + gap;
    } else {
      member->Arrange({room.x, room.y, room.width, size.y});
      room.y += size.y + gap;
    }
  }
}

}  // namespace tidewheel
