/*
 * Puts objects in front of others by three means: a canvas order from the layer sorter, a fixed
 * layer and order for renderers, and the last place among siblings.
 */
#include "core/screen/drawing_order.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"

namespace tidewheel::core {

void SortableLayer::Created() { Utils::LayerSorter().Set(GetObject()).EndWith(*this); }

void SortingLayerOrderSetter::Apply() {
  for (auto& renderer : Renderers) {
    renderer->SetLayer(SortingLayerName);
    renderer->SetOrder(SortingOrder);
  }
}

void SetAsLastSibling::Update() {
  const Object* parent = GetObject().Parent();
  // Without a parent there is nothing to do, and an object that is last already isn't moved again.
  if (parent && parent->Children().back() != &GetObject())
    GetObject().SetIndex(parent->Children().size() - 1);
}

}  // namespace tidewheel::core
