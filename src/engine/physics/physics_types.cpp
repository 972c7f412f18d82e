/*
 * Registers round bodies, sensors and triggers in a single call.
 */
#include "engine/physics/physics_types.h"

#include "engine/physics/round_body.h"

namespace tidewheel {

void AddPhysicsTypes(Types& types) { types.Add<RoundBody, Sensor, Trigger>(); }

}  // namespace tidewheel
