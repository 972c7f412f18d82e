/*
 * Lets a slider climb to show rounds played or symbols collected, with an effect shown meanwhile.
 * Both indicators put the bar at its start when they are created, and use Fill for the climb.
 */
#include "slots/legacy/scenery/progress_indicators.h"

#include <fmt/core.h>

#include <algorithm>

#include "slots/legacy/machine/symbol.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {
namespace {

// The bar is the slider on the indicator's own object.
Tween Fill(Component& indicator, float to) {
  Ref<Slider> bar = indicator.GetObject().Get<Slider>();
  return TweenValue<float>(
      bar, [bar] { return bar->GetValue(); }, [bar](float value) { bar->SetValue(value); }, to, 1);
}

}  // namespace

void RoundIndicator::Reset() { GetObject().Get<Slider>()->SetValue(levels.front()); }

void RoundIndicator::Render(int round) {
  // Level 0 is the start, so round 0 climbs to level 1; with nine levels, round 7 and later ones
  // reach the last.
  size_t level = std::min<size_t>(round + 1, levels.size() - 1);
  SetActive(effect, true);
  MakeSequence().Append(Fill(*this, levels[level])).Wait(1).Append(Hiding(effect));
}

void CollectionIndicator::Reset() {
  GetObject().Get<Slider>()->SetValue(zero);
  _current = 0;
}

void CollectionIndicator::Render(int collected) {
  // Adds to what is there, up to the target and no further. With zero at 0.2 and 5 of 10
  // collected, the bar goes to 0.6.
  _current = std::min(_current + collected, target);
  SetActive(effect, true);
  float part = static_cast<float>(_current) / static_cast<float>(target);
  MakeSequence()
      .SetTag(symbolRendering)
      .Append(Fill(*this, zero + (1 - zero) * part))
      .OnComplete({*this, [this, current = _current] {
                     if (txtProgress) txtProgress->SetText(fmt::format("{} / {}", current, target));
                     SetActive(effect, false);
                   }});
}

}  // namespace tidewheel::legacy
