/*
 * Switches whole objects for a symbol's look, and shakes the symbol itself.
 */
#include "slots/reel_set/symbol_effects.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::slots {

void ObjectActiveSymbolEffect::Show(bool isShown) {
  for (const Ref<Object>& each : effects) {
    if (each) each->SetActive(isShown);
  }
}

void ShakePositionEffect::Render() {
  // Completes a shake that still runs, so that the new one starts from the cell and not from a
  // shaken position.
  Stop();
  _shake = TweenShakePosition(&GetObject(), {{_strength, _strength, 0}, _vibrato, _randomness}, _duration);
}

}  // namespace tidewheel::slots
