#include "fishing/base/persistent_data.h"

#include "core/utils.h"

namespace tidewheel::fishing {

Preferences& PersistentStore() { return core::Utils::Services().Get<Preferences>(); }

}  // namespace tidewheel::fishing
