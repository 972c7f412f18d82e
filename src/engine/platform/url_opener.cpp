#include "engine/platform/url_opener.h"

#include <SDL.h>

#include "engine/base/log.h"

namespace tidewheel {

void UrlOpener::Open(const std::string& url) {
  if (SDL_OpenURL(url.c_str()) != 0) LogError("UrlOpener", "nothing opens it: {}", SDL_GetError());
}

}  // namespace tidewheel
