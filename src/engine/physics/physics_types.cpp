#include "engine/physics/physics_types.h"

#include "engine/physics/trigger.h"

namespace tidewheel {

void AddPhysicsTypes(Types& types) { types.Add<Sensor, Trigger>(); }

}  // namespace tidewheel
