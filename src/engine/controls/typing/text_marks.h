#pragma once

#include <vector>

#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

// The caret, which blinks, and what is selected. Lies on the text's object, in the same coordinates.
class TextMarks : public Graphic {
 public:
  TextMarks() { takesPointer = false; }

  // The caret shows from now on.
  void Set(Rect caret, std::vector<Rect> boxes);
  void SetColors(Color caret, Color boxes);

  void Draw(Brush& brush) override;

 private:
  Rect _caret;
  std::vector<Rect> _boxes;
  Color _boxColor;
  double _since = 0;

  BOOST_DESCRIBE_CLASS(TextMarks, (Graphic), (), (), ())
};

}  // namespace tidewheel
