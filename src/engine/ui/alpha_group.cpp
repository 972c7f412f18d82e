/*
 * Asks the groups from an object upwards; one that isn't interactable says no even if it ignores
 * its parents.
 */
#include "engine/ui/alpha_group.h"

namespace tidewheel {

bool AlphaGroup::IsInteractable(const Object& object) {
  for (const Object* at = &object; at; at = at->Parent()) {
    auto* group = at->Get<AlphaGroup>();
    if (!group || !group->IsOn()) continue;
    if (!group->interactable) return false;
    if (group->ignoresParents) return true;
  }
  return true;
}

}  // namespace tidewheel
