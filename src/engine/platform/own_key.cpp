#include "engine/platform/own_key.h"

namespace tidewheel {
namespace {

constexpr const char *playerKey = "__player", *firstKey = "__first_player";

}  // namespace

void SetPlayer(Preferences& preferences, std::string_view name, bool isOfDevice) {
  preferences.SetText(playerKey, name);
  if (isOfDevice && !preferences.Has(firstKey)) preferences.SetText(firstKey, name);
}

std::string PlayerIn(const Preferences& preferences) { return preferences.GetText(playerKey); }

std::string OwnKey(const Preferences& preferences, std::string_view key) {
  const std::string player = PlayerIn(preferences), own = player + "/" + std::string(key);
  const bool isFirst = player == preferences.GetText(firstKey) && !preferences.Has(own);
  return player.empty() || isFirst ? std::string(key) : own;
}

}  // namespace tidewheel
