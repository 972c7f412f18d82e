/*
 * Gives each atlas page a texture on first request. Update copies only changed areas and then
 * marks them taken; pages without a texture yet keep their changes for later.
 */
#include "engine/ui/graphics/glyph_textures.h"

namespace tidewheel {

const Texture& GlyphTextures::Get(int page) {
  while (static_cast<size_t>(page) >= _textures.size()) {
    _textures.push_back(std::make_unique<Texture>(GlyphAtlas::kSide, GlyphAtlas::kSide));
  }
  return *_textures[page];
}

void GlyphTextures::Update() {
  for (size_t i = 0; i < _textures.size() && i < _atlas.Pages().size(); ++i) {
    const GlyphAtlas::Page& page = _atlas.Pages()[i];
    if (page.changed.width == 0) continue;
    _textures[i]->Update(page.pixels, page.changed);
    _atlas.Taken(static_cast<int>(i));
  }
}

}  // namespace tidewheel
