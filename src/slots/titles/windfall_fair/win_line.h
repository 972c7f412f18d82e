#pragma once

#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::windfall_fair {

// The tag of all that goes with a line: it ends when that is hidden.
constexpr const char* lineWin = "line_win";

// What lies over the symbols while their line shows its win. The shapes of lines differ by their fields: a
// straight one lights up as far as it has won, and a frame swings along it.
class CashCatchLine : public Component {
 public:
  void ShowLine(int64_t win, int symbols);

 private:
  void Disabled() override;

  Ref<Text> txtLineWin;
  bool hasSeparators = false;  // in that number
  Ref<Image> EmptyLine, AnimationLine;
  Ref<Object> WinFrame;
  std::vector<float> endValues;  // where the frame turns round: for 2 symbols, for 3, and so on

  BOOST_DESCRIBE_CLASS(CashCatchLine, (Component), (), (),
                       (txtLineWin, hasSeparators, EmptyLine, AnimationLine, WinFrame, endValues))
};

}  // namespace tidewheel::windfall_fair
