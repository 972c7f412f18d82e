#pragma once

#include <string>

#include "engine/object/field.h"

namespace tidewheel {

// Names a sound of the content: Catalog::GetSound. Whatever has one in its fields needs that file, as it
// needs its pictures.
struct SoundKey {
  std::string key;
};

template <>
struct Field<SoundKey> : AssetField<SoundKey> {};

}  // namespace tidewheel
