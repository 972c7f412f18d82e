/*
 * Reads a JSON object from a folder so that a bad file doesn't stop the program: it is logged,
 * renamed and treated as absent.
 */
#include "engine/platform/kept_json.h"

#include <stdexcept>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

std::string DamagedName(std::string_view name) { return std::string(name) + ".damaged"; }

}  // namespace

Json ReadKeptJson(const Folder& folder, std::string_view name) {
  try {
    auto text = folder.Read(name);
    if (!text) return {};
    Json object = Json::Parse(*text);
    if (!object.IsObject()) throw JsonError("not an object");
    return object;
  } catch (const std::exception& failure) {
    // Failed reads land here as well as broken JSON.
    LogError("Folder", "{} is damaged and kept aside: {}", folder.PathOf(name), failure.what());
  }
  try {
    // Moves the file out of the way of the next write, and replaces an earlier damaged one.
    folder.Rename(name, DamagedName(name));
  } catch (const std::exception& failure) {
    LogError("Folder", "{}", failure.what());
  }
  return {};
}

bool HasDamaged(const Folder& folder, std::string_view name) { return folder.Has(DamagedName(name)); }

}  // namespace tidewheel
