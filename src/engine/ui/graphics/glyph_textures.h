#pragma once

#include <memory>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/text/glyph_atlas.h"

namespace tidewheel {

// The pages of the characters' atlas as textures.
class GlyphTextures {
 public:
  explicit GlyphTextures(GlyphAtlas& atlas) : _atlas(atlas) {}

  // The same one for as long as this lives.
  const Texture& Get(int page);
  // Takes over what was drawn on the pages. For after the last text is set and before the frame is drawn.
  void Update();

 private:
  GlyphAtlas& _atlas;
  std::vector<std::unique_ptr<Texture>> _textures;
};

}  // namespace tidewheel
