/*
 * Unrolls a background and an animated picture over a block of cells, in place of the symbol.
 * Render looks the background up by the block's extent, resets whatever an earlier call has left,
 * and fills both pictures together.
 */
#include "slots/titles/common/cells/merge_symbol_effect.h"

#include <fmt/core.h>

#include "engine/base/log.h"
#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

void MergeSymbolEffect::Enabled() {
  _growing.Kill();
  SetActive(OriginSymbol, true);
  animationImg->GetObject().SetActive(false);
  for (const auto& [size, each] : symbolBgs) each->GetObject().SetActive(false);
}

void MergeSymbolEffect::Render(core::IntVector2 leftTop, core::IntVector2 rightBottom, double duration) {
  // Here y grows upwards, so the height is top minus bottom: from (1,2) to (3,1) gives "[2,1]", a
  // block of three by two cells.
  const std::string key = fmt::format("[{},{}]", rightBottom.x - leftTop.x, leftTop.y - rightBottom.y);
  if (!symbolBgs.contains(key)) return LogError("MergeSymbolEffect", "there is no block {}", key);
  Enabled();
  const Ref<Image>& background = symbolBgs[key];
  animationImg->GetObject().SetLocalPosition(background->GetObject().LocalPosition());
  animationImg->GetObject().SetSize(background->GetObject().Size());
  TweenSequence growing = MakeSequence();
  for (const Ref<Image>& each : {background, animationImg}) {
    each->GetObject().SetActive(true);
    each->SetFillAmount(0);
    growing.Insert(0, TweenFill(each, 1.f, duration).SetEase(Ease::Linear));
  }
  // Appended after both fills, so the symbol goes only when the block is covered.
  _growing = growing.Append(Hiding(OriginSymbol));
  FireAudioEventSafely(effectAudioName);
}

}  // namespace tidewheel::legacy
