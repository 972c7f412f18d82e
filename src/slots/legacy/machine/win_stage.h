#pragma once

#include "engine/ui/graphics/line.h"
#include "slots/legacy/machine/symbol.h"

namespace tidewheel::legacy {

// Where the symbols of a win step forward: onto its own object, which lies over the reels with whatever puts
// the other symbols into the shade. Hidden at other times.
class WinStage : public Component {
 public:
  // Until what has this tag is completed, as the symbols' looks are. The lines, by their points in the world,
  // light up in turn.
  void Show(const std::vector<Symbol*>& symbols, std::vector<std::vector<Vector3>> lines,
            std::string_view id = symbolRendering);
  bool Has(const Symbol& symbol) const { return symbol.GetObject().Parent() == &GetObject(); }

 private:
  struct Place {
    Ref<Symbol> symbol;
    Ref<Object> parent;
    size_t index;
  };
  void PutBack(const std::vector<Place>& places);

  Ref<Line> line;             // drawn anew for each
  std::vector<Color> colors;  // of the lines, in turn; none: that of the line
  float secondsForLine = 1.2f;

  Tween _show;

  BOOST_DESCRIBE_CLASS(WinStage, (Component), (), (), (line, colors, secondsForLine))
};

}  // namespace tidewheel::legacy
