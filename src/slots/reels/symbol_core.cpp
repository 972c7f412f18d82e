/*
 * Moves a symbol down by a tween, with distance and time taken from its pool. Without a pool, or
 * while a fall is running, Drop starts nothing and returns an empty Tween.
 */
#include "slots/reels/symbol_core.h"

#include <cmath>

#include "engine/ui/show_tweens.h"
#include "slots/reels/symbol_pool_core.h"

namespace tidewheel::slots {

Tween SymbolCore::Drop(float cells, Vector3 up) {
  if (_drop.IsActive() || !_pool) return {};
  _drop = TweenLocalPosition(&GetObject(), By{up * (-cells * _pool->LocalCellHeight())},
                             _pool->StepTime() * 2 * std::abs(cells));
  return _drop;
}

void SymbolCore::SetFloatingBgActive(bool active) {
  if (floatingBg) floatingBg->SetActive(active);
}

}  // namespace tidewheel::slots
