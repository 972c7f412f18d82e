#include "app/app.h"
#include "app/demo.h"
#include "core/core_types.h"
#include "engine/animate/animate_types.h"
#include "engine/controls/control_types.h"
#include "engine/lists/list_types.h"
#include "engine/ui/graphic_types.h"
#include "net/install_net.h"

namespace tidewheel::app {

void AddAllTypes(Types& types) {
  AddGraphicTypes(types);
  AddControlTypes(types);
  AddListTypes(types);
  AddAnimateTypes(types);
  core::AddCoreTypes(types);
  net::AddNetTypes(types);
  AddDemoTypes(types);
}

}  // namespace tidewheel::app
