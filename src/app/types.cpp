#include "app/app.h"
#include "app/demo.h"
#include "engine/controls/control_types.h"
#include "engine/ui/graphic_types.h"

namespace tidewheel::app {

void AddAllTypes(Types& types) {
  AddGraphicTypes(types);
  AddControlTypes(types);
  AddDemoTypes(types);
}

}  // namespace tidewheel::app
