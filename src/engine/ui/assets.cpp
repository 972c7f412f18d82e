/*
 * Finds the first picture of a name; the pointer leads into `sprites` itself.
 */
#include "engine/ui/assets.h"

namespace tidewheel {

const Sprite* SpriteAtlas::Find(std::string_view name) const {
  auto found = std::ranges::find(sprites, name, &Sprite::name);
  return found == sprites.end() ? nullptr : &*found;
}

}  // namespace tidewheel
