#include "slots/legacy/install_legacy.h"

#include "engine/object/scene_reader.h"
#include "slots/legacy/slots.h"

namespace tidewheel::legacy {

void AddLegacyTypes(Types& types) {
  types.Add<CellEffect, CollectionIndicator, Reel, ReelLocker, RoundIndicator, Slots, Symbol, SymbolPool>();
}

}  // namespace tidewheel::legacy
