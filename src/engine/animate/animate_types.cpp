/*
 * Registers both players of clips in one call, so that its callers need neither header.
 */
#include "engine/animate/animate_types.h"

#include "engine/animate/animator.h"
#include "engine/animate/sprite_animator.h"
#include "engine/object/type_of.h"

namespace tidewheel {

void AddAnimateTypes(Types& types) { types.Add<Animator, SpriteAnimator>(); }

}  // namespace tidewheel
