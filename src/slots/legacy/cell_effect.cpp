#include "slots/legacy/cell_effect.h"

#include <algorithm>

#include "slots/legacy/symbol.h"

namespace tidewheel::legacy {

TweenSequence CellEffect::Render(std::string_view name, double duration) {
  auto found = std::ranges::find(effects, name, &ParticleEffect::name);
  if (found == effects.end()) return {};
  auto show = [effect = found->effect](bool isShown) {
    if (effect) effect->SetActive(isShown);
  };
  return MakeSequence()
      .SetTag(symbolRendering)
      .Append([show] { show(true); })
      .Wait(duration)
      .OnComplete([show] { show(false); });
}

}  // namespace tidewheel::legacy
