#pragma once

#include <fmt/core.h>

#include <charconv>
#include <functional>
#include <optional>

#include "engine/controls/typing/text_editor.h"
#include "engine/panels/panel_skin.h"
#include "engine/task/loop.h"

namespace tidewheel {

class PanelPiece;
enum class PanelKind;

// Runs the panel step of all components at the end of each frame, for as long as the handle lives.
[[nodiscard]] std::unique_ptr<Loop::Step> RunPanelsIn(Loop& loop);

// What may be said of any control or group. Lengths are pixels of a screen that is as high as the frame
// lying.
struct PanelPlace {
  std::string_view name;  // of its object, for the driver; otherwise that of its kind: "Button"
  float minWidth = 0, minHeight = 0;
  std::optional<Rect> at;  // outside of the automatic layout: from the upper left corner, y downwards
};

// The controls of a developer's or technician's panel, which a component names anew in each panel step:
//
//   void Panel() override {
//     PanelUi ui(*this);
//     ui.Row([&] {
//       ui.Number(_coins, {.name = "Coins"});
//       if (ui.Button("Pay")) Pay(_coins);
//     });
//   }
//
// They stand one below the other, from the upper left corner and over all else, and so do the panels of
// several components; all shrinks where the screen is too small. Each is an object below "Panels/<the
// component's type>" for as long as it is named. Those that take a value say whether the user has changed it.
class PanelUi {
 public:
  using Body = std::function<void()>;

  explicit PanelUi(const Component& owner, const PanelSkin* skin = nullptr);

  // Whether it was clicked since the last step.
  bool Button(std::string_view label, const PanelPlace& place = {});
  void Label(std::string_view text, const PanelPlace& place = {});
  // Lines to read.
  void TextArea(std::string_view text, const PanelPlace& place = {});
  // Text that is no T leaves the value as it is, or makes it `otherwise`; when the writing ends, the field
  // shows the value again.
  template <class T>
  bool Number(T& value, const PanelPlace& place = {}, std::optional<std::type_identity_t<T>> otherwise = {});
  bool Toggle(bool& isOn, std::string_view label, const PanelPlace& place = {});
  // Upright. The value is where a handle of this size begins, between `top` and `bottom`.
  bool ScrollBar(float& value, float size, float top, float bottom, const PanelPlace& place = {});
  void Space(float length);

  // What the body names stands side by side, or one below the other.
  void Row(const Body& body, const PanelPlace& place = {});
  void Column(const Body& body, const PanelPlace& place = {});
  void BoxedRow(const Body& body, const PanelPlace& place = {});
  void BoxedColumn(const Body& body, const PanelPlace& place = {});
  // A column that the user can drag about. It grows with what it holds.
  void Window(Rect& rect, std::string_view title, const Body& body);

 private:
  PanelPiece& Next(PanelKind kind, const PanelPlace& place);
  void Fill(PanelPiece& group, const Body& body);
  // Gives what the user has written since the last step.
  std::optional<std::string> Field(const std::string& text, TextKind kind, const PanelPlace& place);

  PanelLook _look;
  Ref<PanelPiece> _group;
};

template <class T>
bool PanelUi::Number(T& value, const PanelPlace& place, std::optional<std::type_identity_t<T>> otherwise) {
  auto written =
      Field(fmt::format("{}", value), std::integral<T> ? TextKind::Integer : TextKind::Decimal, place);
  if (!written) return false;
  T number{};
  const char* end = written->data() + written->size();
  auto read = std::from_chars(written->data(), end, number);
  if (read.ec != std::errc() || read.ptr != end) number = otherwise.value_or(value);
  return std::exchange(value, number) != number;
}

}  // namespace tidewheel
