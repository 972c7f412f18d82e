/*
 * Works out whether controls may be used, and tells the members below when that may have changed.
 */
#include "engine/ui/graphics/alpha_group.h"

namespace tidewheel {

void AlphaGroup::SetInteractable(bool value) {
  if (std::exchange(interactable, value) != value) TellMembers();
}

void AlphaGroup::Switched() {
  // Otherwise switching the group can't alter any answer.
  if (!interactable || ignoresParents) TellMembers();
}

void AlphaGroup::TellMembers() {
  for (IGroupMember* member : GetObject().GetAllInChildren<IGroupMember>()) member->GroupChanged();
}

bool AlphaGroup::IsInteractable(const Object& object) {
  // From the object upwards, the first group that forbids or ignores its parents decides.
  for (const Object* at = &object; at; at = at->Parent()) {
    auto* group = at->Get<AlphaGroup>();
    if (!group || !group->IsOn()) continue;
    if (!group->interactable) return false;
    if (group->ignoresParents) return true;
  }
  return true;
}

}  // namespace tidewheel
