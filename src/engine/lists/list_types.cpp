#include "engine/lists/list_types.h"

#include "engine/lists/recycling_list.h"
#include "engine/object/type_of.h"

namespace tidewheel {

void AddListTypes(Types& types) { types.Add<RecyclingList, ScrollArea>(); }

}  // namespace tidewheel
