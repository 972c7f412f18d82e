/*
 * Draws the selection's boxes and then the caret over them. The caret shows for the first half of
 * each second counted from the last Set, so moving it makes it visible at once.
 */
#include "engine/controls/typing/text_marks.h"

#include "engine/task/loop.h"
#include "engine/ui/graphics/brush.h"

namespace tidewheel {

void TextMarks::Set(Rect caret, std::vector<Rect> boxes) {
  _caret = caret;
  _boxes = std::move(boxes);
  _since = Time::Real();
}

void TextMarks::SetColors(Color caret, Color boxes) {
  color = caret;
  _boxColor = boxes;
}

void TextMarks::Draw(Brush& brush) {
  std::vector<Quad>& quads = brush.Quads();
  auto draw = [&](Rect box, Color in) {
    SimpleShape(quads, {}, box);
    brush.Draw(quads, in, nullptr);
  };
  for (const Rect& box : _boxes) draw(box, _boxColor);
  if (std::fmod(Time::Real() - _since, 1.0) < 0.5) draw(_caret, color);
}

}  // namespace tidewheel
