#pragma once

#include <climits>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/pixels.h"

namespace tidewheel {

// Reads a PNG or JPEG picture. Throws std::runtime_error when the bytes are neither, are damaged or cut
// short, hold more than 32 million pixels, or take longer to read than any such picture has to.
//
// One with a longer side than `longest` is made smaller while it is read, so that it takes little memory.
Pixels DecodePicture(std::string_view bytes, int longest = INT_MAX);
Pixels LoadPicture(const std::string& path, int longest = INT_MAX);
// The width and height, for which it reads no more than the beginning; of a file, too.
std::pair<int, int> MeasureBytes(std::string_view bytes);
std::pair<int, int> MeasurePicture(const std::string& path);

std::string EncodePng(const Pixels& picture);
// Without transparency. The quality goes from 1 to 100.
std::string EncodeJpeg(const Pixels& picture, int quality = 90);

// Writes a PNG file, or a JPEG one when the path ends in ".jpg" or ".jpeg".
void SavePicture(const std::string& path, const Pixels& picture);

}  // namespace tidewheel
