/*
 * Adds blinking reel backgrounds and linked line objects to the win rendering of Slots.
 * RenderWinning starts the symbols and a looping sequence that shows one winning line after
 * another. StopWinRendering ends that loop, for which _lines is kept.
 */
#include "slots/legacy/classic_slots.h"

#include "core/number_text.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {

void ClassicSlots::RenderWinning(const Json& lines) {
  if (ShinningReel) ShinningReelBG();
  Slots::RenderWinning(lines);
}

void ClassicSlots::ShinningReelBG() {
  auto show = [images = ReelBGS](bool isShown) {
    for (const Ref<Image>& each : images) {
      if (each) each->GetObject().SetActive(isShown);
    }
  };
  show(true);
  TweenSequence blink = MakeSequence().SetTag(symbolRendering).SetLoops(9999);
  for (const Ref<Image>& each : ReelBGS) {
    // Each pair goes in at 0, so all images blink together: 0.2 s down to alpha 0, 0.2 s up to
    // 0.7.
    blink.Insert(0, MakeSequence().Append(TweenAlpha(each, 0.0f, 0.2)).Append(TweenAlpha(each, 0.7f, 0.2)));
  }
  blink.OnComplete([show] { show(false); });
}

void ClassicSuperWildSlots::Created() {
  Slots::Created();
  for (const Ref<Object>& each : winLines) {
    if (each) each->SetActive(false);
  }
}

void ClassicSuperWildSlots::RenderWinning(const Json& lines) {
  if (ShinningReel) ShinningReelBG();
  std::vector<core::IntVector2> positions = PositionsOf(lines);
  bool hasFrames = winningRenderType == WinningRenderType::SHINNING;
  for (Symbol* each : GetSymbols(positions)) {
    if (hasFrames) {
      each->RenderEffect("winning");
    } else {
      each->RenderWinning(untilCompleted);
    }
  }
  if (hasFrames) RenderWinningPositions(positions);

  _lines = MakeSequence().SetLoops(untilCompleted);
  for (auto [number, line] : lines.Members()) {
    // Lines are numbered from 1: "1" is winLines[0]. A "0" wraps to a huge index, which the range
    // check below skips.
    size_t index = core::ToInteger(std::string(number)) - 1;
    if (index >= winLines.size() || !winLines[index]) continue;
    Ref<Object> drawn = winLines[index];
    auto show = [drawn](bool isShown) {
      if (drawn) drawn->SetActive(isShown);
    };
    _lines.Append([show] { show(true); }).Wait(BlinkPeriodic).Append([show] { show(false); });
  }
}

void ClassicSuperWildSlots::StopWinRendering() {
  Slots::StopWinRendering();
  _lines.Kill();
  // The loop may be killed while a line is on show, so all are hidden here.
  for (const Ref<Object>& each : winLines) {
    if (each) each->SetActive(false);
  }
}

}  // namespace tidewheel::legacy
