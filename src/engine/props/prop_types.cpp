/*
 * Hands the component classes of this folder to the type registry in one call; a class left out
 * isn't registered here.
 */
#include "engine/props/prop_types.h"

#include "engine/props/ball_image.h"
#include "engine/props/path_mover.h"
#include "engine/props/prize_wheel.h"
#include "engine/props/solid_image.h"
#include "engine/props/sprite_mesh.h"

namespace tidewheel {

void AddPropTypes(Types& types) {
  types.Add<BallImage, PathMover, PrizeWheel, PrizeWheelElement, SolidImage, SpriteMeshRenderer,
            UISpriteMeshRenderer, WaypointPath>();
}

}  // namespace tidewheel
