/*
 * Adds the list components that are complete in themselves to the given types; class templates
 * such as ListView are not among them.
 */
#include "engine/lists/list_types.h"

#include "engine/lists/notification.h"
#include "engine/lists/paged_area.h"
#include "engine/lists/recycling_list.h"
#include "engine/lists/scroll_bar.h"
#include "engine/object/type_of.h"

namespace tidewheel {

void AddListTypes(Types& types) {
  types.Add<Notification, PagedArea, RecyclingList, ScrollArea, ScrollBar>();
}

}  // namespace tidewheel
