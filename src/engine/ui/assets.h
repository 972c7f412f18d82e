#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/object/field.h"

namespace tidewheel {

class Material;
class RenderTarget;

// Pictures that belong together: the digits of a counter, the icons of a text.
struct SpriteAtlas {
  std::vector<Sprite> sprites;

  // None when it has no picture of that name.
  const Sprite* Find(std::string_view name) const;
};

// Content knows these by key. The same key names the same thing everywhere, so a picture that a camera draws
// can be shown elsewhere.
template <>
struct Field<Sprite> : AssetField<Sprite> {};
template <>
struct Field<std::shared_ptr<const SpriteAtlas>> : AssetField<std::shared_ptr<const SpriteAtlas>> {};
template <>
struct Field<std::shared_ptr<const Texture>> : AssetField<std::shared_ptr<const Texture>> {};
template <>
struct Field<std::shared_ptr<const Material>> : AssetField<std::shared_ptr<const Material>> {};
template <>
struct Field<std::shared_ptr<RenderTarget>> : AssetField<std::shared_ptr<RenderTarget>> {};

}  // namespace tidewheel
