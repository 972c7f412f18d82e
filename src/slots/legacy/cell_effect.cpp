/*
 * Shows the first effect of the given name for a duration and then hides it; an unknown name gives
 * an empty sequence, with nothing to play.
 */
#include "slots/legacy/cell_effect.h"

#include <algorithm>

#include "slots/legacy/showing.h"
#include "slots/legacy/symbol.h"

namespace tidewheel::legacy {

TweenSequence CellEffect::Render(std::string_view name, double duration) {
  auto found = std::ranges::find(effects, name, &ParticleEffect::name);
  if (found == effects.end()) return {};
  return MakeSequence()
      .SetTag(symbolRendering)
      .Append(Showing(found->effect))
      .Wait(duration)
      .OnComplete(Hiding(found->effect));
}

}  // namespace tidewheel::legacy
