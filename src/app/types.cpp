#include "app/app.h"
#include "app/demo.h"
#include "core/core_types.h"
#include "engine/controls/control_types.h"
#include "engine/ui/graphic_types.h"
#include "net/install_net.h"
#include "shell/install_shell.h"

namespace tidewheel::app {

void AddAllTypes(Types& types) {
  AddGraphicTypes(types);
  AddControlTypes(types);
  core::AddCoreTypes(types);
  net::AddNetTypes(types);
  shell::AddShellTypes(types);
  AddDemoTypes(types);
}

}  // namespace tidewheel::app
