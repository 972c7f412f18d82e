/*
 * Expands the list of titles twice, first to declare each title's AddTypes, then to call them all
 * after the common types are added.
 */
#include "slots/titles/title_types.h"

#include "slots/titles/common/common_types.h"

#define TITLE(name)            \
  namespace tidewheel::name {  \
  void AddTypes(Types& types); \
  }
#include <titles.inc>
#undef TITLE

namespace tidewheel::slots {

void AddTitleTypes(Types& types) {
  legacy::AddCommonTitleTypes(types);
#define TITLE(name) tidewheel::name::AddTypes(types);
#include <titles.inc>
#undef TITLE
}

}  // namespace tidewheel::slots
