/*
 * Asks the shared services at each call, for the store itself or for the folder in which its file
 * is checked for damage.
 */
#include "fishing/base/persistent_data.h"

#include "core/utils.h"
#include "engine/platform/kept_json.h"

namespace tidewheel::fishing {

Preferences& PersistentStore() { return core::Utils::Services().Get<Preferences>(); }

bool HasLostStore() { return HasDamaged(core::Utils::Services().Get<AppFolders>().data, "preferences.json"); }

}  // namespace tidewheel::fishing
