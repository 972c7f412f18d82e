/*
 * Shows the effect of a given name for a while and hides it when the sequence completes, early or
 * not; an unknown name gives an empty sequence.
 */
#include "slots/legacy/machine/cell_effect.h"

#include <algorithm>

#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

TweenSequence CellEffect::Render(std::string_view name, double duration, std::string_view id) {
  auto found = std::ranges::find(effects, name, &ParticleEffect::name);
  if (found == effects.end()) return {};
  return MakeSequence()
      .SetTag(id)
      .Append(Showing(found->effect))
      .Wait(duration)
      .OnComplete(Hiding(found->effect));
}

}  // namespace tidewheel::legacy
