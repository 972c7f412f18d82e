#pragma once

#include <vector>

#include "engine/object/object.h"

// Shows and hides parts of a scene. What is gone, or was never set, is left out.
namespace tidewheel::legacy {

using Objects = std::vector<Ref<Object>>;

inline void SetActive(const Ref<Object>& object, bool active) {
  if (object) object->SetActive(active);
}
inline void SetActive(const Objects& objects, bool active) {
  for (const Ref<Object>& each : objects) SetActive(each, active);
}

// The same as steps of a sequence, for one object or several.
template <class T>
auto Showing(T what) {
  return [what = std::move(what)] { SetActive(what, true); };
}
template <class T>
auto Hiding(T what) {
  return [what = std::move(what)] { SetActive(what, false); };
}

}  // namespace tidewheel::legacy
