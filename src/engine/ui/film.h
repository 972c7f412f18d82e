#pragma once

#include <string>

#include "engine/object/field.h"

namespace tidewheel {

// A film of the content: an .mp4 file, which a VideoPlayer plays.
struct Film {
  std::string path;  // where it lies on this device; empty: there is none
};

template <>
struct Field<Film> : AssetField<Film> {};

}  // namespace tidewheel
