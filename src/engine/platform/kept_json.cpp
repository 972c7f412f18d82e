#include "engine/platform/kept_json.h"

#include <stdexcept>

#include "engine/base/log.h"

namespace tidewheel {

Json ReadKeptJson(const Folder& folder, std::string_view name) {
  try {
    auto text = folder.Read(name);
    if (!text) return {};
    Json object = Json::Parse(*text);
    if (!object.IsObject()) throw JsonError("not an object");
    return object;
  } catch (const std::exception& failure) {
    LogError("Folder", "{} is damaged and kept aside: {}", folder.PathOf(name), failure.what());
  }
  try {
    folder.Rename(name, std::string(name) + ".damaged");
  } catch (const std::exception& failure) {
    LogError("Folder", "{}", failure.what());
  }
  return {};
}

}  // namespace tidewheel
