/*
 * Turns the controls that components name in each panel step into objects on one shared canvas.
 * PanelUi finds or makes its owner's panel through PanelCanvas and then asks the current group for
 * its next piece, so a control meets its earlier self by order and kind. What the user did since
 * the last step is taken from that piece and returned at once. When the components have had their
 * turn, EndStep drops the panels that were not named, measures the rest and arranges them.
 */
#include "engine/panels/panel_ui.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/controls/slider.h"
#include "engine/controls/typing/input_field.h"
#include "engine/panels/panel_piece.h"
#include "engine/ui/canvas.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

// Holds the panels of all components. It is there only while one of them shows.
class PanelCanvas : public Component {
 public:
  static inline Ref<PanelCanvas> shown;

  static PanelPiece& PanelOf(const Component& owner) {
    if (!shown) Make();
    auto found = std::ranges::find(shown->_panels, &owner, [](Entry& each) { return each.owner.Get(); });
    if (found == shown->_panels.end()) {
      PanelPiece& panel = PanelPiece::Make(PanelKind::Panel, shown->GetObject());
      panel.GetObject().SetName(owner.Type().name);
      // Inserting may move the entries, so the iterator is taken anew from the insertion.
      found = shown->_panels.insert(found, {owner, panel});
    }
    found->isNamed = true;
    return *found->panel;
  }

  void EndStep() {
    std::erase_if(_panels, [](Entry& each) {
      // The mark is cleared as it is read, so a panel lasts only while its owner names it again in
      // each step.
      if (std::exchange(each.isNamed, false)) return false;
      each.panel->GetObject().DestroyNow();
      return true;
    });
    // This destroys the canvas's own object, so nothing of it may be used afterwards.
    if (_panels.empty()) return GetObject().DestroyNow();

    // Panels are stacked as they are measured: sizes of 200 by 100 and 150 by 50 get the tops 0
    // and 100, and together need 200 by 150.
    Vector2 all;
    for (Entry& each : _panels) {
      Vector2 size = each.panel->Measure();
      each.panel->SetTop(all.y);
      all = {std::max(all.x, size.x), all.y + size.y};
    }
    auto& canvas = *GetObject().Get<Canvas>();
    // The reference size grows with the panels but never falls below the short side of the frame.
    // Each panel must be measured before this, and the canvas fitted before its size is read for
    // arranging.
    canvas.SetReferenceSize({std::max<float>(all.x, frameShort), std::max<float>(all.y, frameShort)});
    canvas.Fit();
    Vector2 screen = GetObject().Size();
    for (Entry& each : _panels) each.panel->Arrange({0, 0, screen.x, screen.y});
  }

 private:
  struct Entry {
    Ref<const Component> owner;
    Ref<PanelPiece> panel;
    bool isNamed = false;
  };

  static void Make() {
    Object& object = World::Get().Make("Panels");
    object.SetScene(World::Get().Lasting());
    auto& canvas = object.Add<Canvas>();
    canvas.SetLayer(Stage::Get().GetLayers().back());
    canvas.SetOrder(100'000);
    shown = object.Add<PanelCanvas>();
  }

  std::vector<Entry> _panels;

  BOOST_DESCRIBE_CLASS(PanelCanvas, (Component), (), (), ())
};

}  // namespace

std::unique_ptr<Loop::Step> RunPanelsIn(Loop& loop) {
  return loop.Add(Phase::EndOfFrame, [] {
    World::Get().RunPanels();
    // Naming comes first, since EndStep removes what has no mark. There is no canvas until some
    // component has named a panel.
    if (PanelCanvas::shown) PanelCanvas::shown->EndStep();
  });
}

PanelUi::PanelUi(const Component& owner, const PanelSkin* skin) : _group(PanelCanvas::PanelOf(owner)) {
  if (skin) _look = *skin;
}

PanelPiece& PanelUi::Next(PanelKind kind, const PanelPlace& place) {
  PanelPiece& piece = _group->Next(kind);
  std::string_view name = place.name.empty() ? boost::describe::enum_to_string(kind, "") : place.name;
  if (piece.GetObject().Name() != name) piece.GetObject().SetName(std::string(name));
  piece.least = {place.minWidth, place.minHeight};
  piece.at = place.at;
  piece.Show(_look);
  return piece;
}

bool PanelUi::Button(std::string_view label, const PanelPlace& place) {
  PanelPiece& piece = Next(PanelKind::Button, place);
  piece.SetText(label);
  return piece.TakeUse();
}

void PanelUi::Label(std::string_view text, const PanelPlace& place) {
  Next(PanelKind::Label, place).SetText(text);
}

void PanelUi::TextArea(std::string_view text, const PanelPlace& place) {
  Next(PanelKind::TextArea, place).SetText(text);
}

// The user's text is taken first, because setting the value's text would overwrite it. While the
// field is being edited it keeps what stands there, so a half-written number is not replaced in
// the middle of typing.
std::optional<std::string> PanelUi::Field(const std::string& text, TextKind kind, const PanelPlace& place) {
  PanelPiece& piece = Next(PanelKind::TextField, place);
  auto& field = *piece.GetObject().Get<InputField>();
  if (field.GetKind() != kind) field.SetKind(kind);
  if (piece.TakeUse()) return field.GetText();
  if (!field.IsEdited()) field.SetText(text);
  piece.TakeUse();  // that was not the user
  return {};
}

bool PanelUi::Toggle(bool& isOn, std::string_view label, const PanelPlace& place) {
  PanelPiece& piece = Next(PanelKind::Toggle, place);
  piece.SetText(label);
  bool isChange = piece.TakeUse();
  if (isChange) isOn = !isOn;
  // Set after the flip, so the mark shows the new state in the same step; when off, it stays
  // faintly visible.
  piece.GetObject().FindChild("Mark")->Get<Image>()->SetAlpha(isOn ? 1 : 0.15f);
  return isChange;
}

bool PanelUi::ScrollBar(float& value, float size, float top, float bottom, const PanelPlace& place) {
  PanelPiece& piece = Next(PanelKind::ScrollBar, place);
  auto& slider = *piece.GetObject().Get<Slider>();
  bool isChange = piece.TakeUse();
  if (isChange) value = slider.GetValue();
  // The user's value was read above, before the range could move it. The range ends one handle
  // short of the bottom: from 0 to 100 with a size of 20, values run from 0 to 80. A size of 150
  // leaves only 0.
  slider.SetRange(top, std::max(top, bottom - size));
  slider.SetSilently(value);
  piece.TakeUse();  // a new range may have moved it
  return isChange;
}

void PanelUi::Space(float length) { Next(PanelKind::Space, {.minWidth = length, .minHeight = length}); }

void PanelUi::Fill(PanelPiece& group, const Body& body) {
  // While the body runs, what it names goes into this group. Each call puts back the group it
  // found, so bodies can be nested.
  Ref<PanelPiece> outer = std::exchange(_group, group);
  body();
  _group = outer;
}

void PanelUi::Row(const Body& body, const PanelPlace& place) { Fill(Next(PanelKind::Row, place), body); }

void PanelUi::Column(const Body& body, const PanelPlace& place) {
  Fill(Next(PanelKind::Column, place), body);
}

void PanelUi::BoxedRow(const Body& body, const PanelPlace& place) {
  Fill(Next(PanelKind::BoxedRow, place), body);
}

void PanelUi::BoxedColumn(const Body& body, const PanelPlace& place) {
  Fill(Next(PanelKind::BoxedColumn, place), body);
}

void PanelUi::Window(Rect& rect, std::string_view title, const Body& body) {
  PanelPiece& piece = Next(PanelKind::Window, {});
  Vector2 dragged = piece.TakeDrag();
  // The caller's rect holds the window's place, and each drag is added to it once. It has to
  // outlive the step, or the window would spring back.
  rect.x += dragged.x;
  rect.y += dragged.y;
  piece.at = rect;
  piece.SetText(title);
  Fill(piece, body);
}

}  // namespace tidewheel
