#pragma once

#include "engine/object/world.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::hedgehog_arms {

// Copies of templates that lie over the reels until they are cleared.
class LaidCopies {
 public:
  void Lay(const Object& original, Object& parent, Vector3 place) {
    Object& copy = World::Get().Copy(original, &parent);
    copy.SetPosition(place);
    copy.SetActive(true);
    _copies.emplace_back(copy);
  }
  void Clear() {
    for (const Ref<Object>& each : std::exchange(_copies, {})) {
      if (each) each->Destroy();
    }
  }

 private:
  legacy::Objects _copies;
};

}  // namespace tidewheel::hedgehog_arms
