#include "slots/titles/windfall_fair/win_line.h"

#include <algorithm>

#include "core/text/number_text.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::windfall_fair {

void CashCatchLine::ShowLine(int64_t win, int symbols) {
  txtLineWin->SetText(hasSeparators ? core::ToThousandFormatString(win) : std::to_string(win));
  if (AnimationLine) {
    const float lit = symbols < 2 || symbols > 5 ? 1 : static_cast<float>(symbols) / 5;
    AnimationLine->SetFillAmount(lit);
    EmptyLine->SetFillAmount(1 - lit);
  }
  if (endValues.empty()) return;
  const float end = endValues[std::clamp(symbols - 2, 0, static_cast<int>(endValues.size()) - 1)];
  TweenLocalX(WinFrame, Between(0.f, end), 1).SetLoops(5, LoopKind::BackAndForth).SetTag(lineWin);
}

void CashCatchLine::Disabled() { Tweens::Complete(lineWin); }

}  // namespace tidewheel::windfall_fair
