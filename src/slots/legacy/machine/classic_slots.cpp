/*
 * Shows wins on two classic machines: both can blink their reel backgrounds, and one also lights
 * objects for the winning lines in turn. This begins in RenderWinning and goes on until
 * StopWinRendering, which completes tweens by their tag. The cycle of lines has no tag and is
 * killed separately.
 */
#include "slots/legacy/machine/classic_slots.h"

#include "core/text/number_text.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

void ClassicSlots::RenderWinning(const Json& lines) {
  if (ShinningReel) ShinningReelBG();
  Slots::RenderWinning(lines);
}

void ClassicSlots::ShinningReelBG() {
  Objects backgrounds;
  for (const Ref<Image>& each : ReelBGS) {
    if (each) backgrounds.emplace_back(&each->GetObject());
  }
  SetActive(backgrounds, true);
  TweenSequence blink = MakeSequence().SetTag(symbolRendering).SetLoops(9999);
  for (const Ref<Image>& each : ReelBGS) {
    blink.Insert(0, MakeSequence().Append(TweenAlpha(each, 0.0f, 0.2)).Append(TweenAlpha(each, 0.7f, 0.2)));
  }
  blink.OnComplete(Hiding(backgrounds));
}

void ClassicSuperWildSlots::Created() {
  Slots::Created();
  SetActive(winLines, false);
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
    // Keys count from 1: "3" shows winLines[2]. A "0" wraps to the largest size_t and is skipped
    // by the range check below.
    size_t index = core::ToInteger(std::string(number)) - 1;
    if (index >= winLines.size() || !winLines[index]) continue;
    _lines.Append(Showing(winLines[index])).Wait(BlinkPeriodic).Append(Hiding(winLines[index]));
  }
}

void ClassicSuperWildSlots::StopWinRendering() {
  Slots::StopWinRendering();
  _lines.Kill();
  // Killed midway, the cycle may leave a line showing, so all are hidden here.
  SetActive(winLines, false);
}

}  // namespace tidewheel::legacy
