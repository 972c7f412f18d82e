/*
 * Raises the drawing order of a symbol's parts and sets it back. Both looks collect the parts in
 * Created, so a part added later is left out.
 */
#include "slots/legacy/effects/layer_effects.h"

#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

void PushUpStickyLayerEffect::Created() {
  for (Sorted* each : GetObject().GetAllInChildren<Sorted>()) _parts.emplace_back(each);
}

void PushUpStickyLayerEffect::RenderStickyEffect() {
  for (const Ref<Sorted>& each : _parts) each->SetOrder(each->GetOrder() + 1);
  FireAudioEventSafely(_audioName);
}

void ResetLayerEffect::Created() {
  for (Sorted* each : GetObject().GetAllInChildren<Sorted>()) _orders.emplace_back(each, each->GetOrder());
}

// Sets the recorded orders instead of subtracting: a part made at 3 and raised twice to 5 goes
// straight back to 3.
void ResetLayerEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] {
                  for (auto& [part, order] : _orders) part->SetOrder(order);
                }});
}

}  // namespace tidewheel::legacy
