/*
 * Adds the window's canvas order to the orders that lie below it: over the whole tree in the first
 * Update after SetLayer, and over the listed objects in each LateUpdate.
 */
#include "ranks/clubs/set_animation_layer.h"

#include "engine/ui/canvas.h"

namespace tidewheel::ranks {

void SetAnimationLayer::SetLayer() {
  _haveUpdatedControllable = false;
  if (!_sameLayer) return;
  const std::string layer = GetObject().GetNeeded<Canvas>().GetLayer();
  for (Sorted* each : GetObject().GetAllInChildren<Sorted>(true)) each->SetLayer(layer);
}

void SetAnimationLayer::Update() {
  if (std::exchange(_haveUpdatedControllable, true)) return;
  _popUpLayer = GetObject().GetNeeded<Canvas>().GetOrder();
  Raise(GetObject());
}

void SetAnimationLayer::LateUpdate() {
  for (const Ref<Object>& each : _animationControllableObjects) {
    if (each) Raise(*each);
  }
}

void SetAnimationLayer::Raise(const Object& object) const {
  for (Sorted* each : object.GetAllInChildren<Sorted>(true)) {
    // With the window at 100, an effect at 5 becomes 105 and is then passed over.
    if (each->GetOrder() < _popUpLayer) each->SetOrder(each->GetOrder() + _popUpLayer);
  }
}

}  // namespace tidewheel::ranks
