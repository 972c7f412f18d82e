#pragma once

#include <string_view>

// All players get to see what one uploads, so it has to be such as the game makes it itself.
namespace tidewheel::server {

// Whether it is a plain JPEG picture with sides of up to 320 pixels.
bool IsThumbnail(std::string_view bytes);
// Whether it is an MP4 film without sound, with sides of up to 852 pixels, that lasts up to an hour. Its
// first megabytes are enough.
bool IsReplayFilm(std::string_view bytes);

}  // namespace tidewheel::server
