/*
 * Gives an object its own canvas order, high up in the layer of another.
 */
#include "engine/controls/overlay.h"

namespace tidewheel {

void PutOnTop(Object& object, const Object& like, int order) {
  const Canvas* orderedBy = nullptr;
  // The nearest canvas with its own order decides; if none has one, the outermost does.
  for (const Object* at = &like; at && !(orderedBy && orderedBy->HasOwnOrder()); at = at->Parent()) {
    if (auto* canvas = at->Get<Canvas>()) orderedBy = canvas;
  }
  Canvas& canvas = object.GetOrAdd<Canvas>();
  if (orderedBy) canvas.SetLayer(orderedBy->GetLayer());
  constexpr int top = 30000;
  canvas.SetOrder(top + order);
  canvas.SetOwnOrder(true);
}

}  // namespace tidewheel
