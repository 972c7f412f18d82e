#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/base/pixels.h"

namespace tidewheel {

// Reads a PNG or JPEG picture. Throws std::runtime_error when the bytes are neither, are damaged or cut
// short, or hold more than 32 million pixels.
Pixels DecodePicture(std::string_view bytes);
Pixels LoadPicture(const std::string& path);
// The width and height of a file, of which it reads no more than the beginning.
std::pair<int, int> MeasurePicture(const std::string& path);

std::string EncodePng(const Pixels& picture);
// Without transparency. The quality goes from 1 to 100.
std::string EncodeJpeg(const Pixels& picture, int quality = 90);

// Writes a PNG file, or a JPEG one when the path ends in ".jpg" or ".jpeg".
void SavePicture(const std::string& path, const Pixels& picture);

}  // namespace tidewheel
