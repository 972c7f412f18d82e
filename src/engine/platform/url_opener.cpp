/*
 * Lets through only web and mail addresses, and hands them to SDL or, in the simulated opener, to
 * a list.
 */
#include "engine/platform/url_opener.h"

#include <SDL.h>

#include <cctype>

#include "engine/base/log.h"

namespace tidewheel {

bool UrlOpener::Takes(std::string_view url) {
  std::string scheme(url.substr(0, url.find(':') + 1));
  for (char& c : scheme) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return scheme == "https:" || scheme == "http:" || scheme == "mailto:";
}

bool UrlOpener::Open(const std::string& url) {
  if (!Takes(url)) {
    LogError("UrlOpener", "this is no web address: {}", url);
    return false;
  }
  if (SDL_OpenURL(url.c_str()) == 0) return true;
  LogError("UrlOpener", "nothing opens it: {}", SDL_GetError());
  return false;
}

bool SimulatedUrlOpener::Open(const std::string& url) {
  if (!UrlOpener::Takes(url)) return false;
  opened.push_back(url);
  return true;
}

}  // namespace tidewheel
