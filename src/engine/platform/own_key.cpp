#include "engine/platform/own_key.h"

namespace tidewheel {
namespace {

constexpr const char *playerKey = "__player", *thereKey = "__player_there", *firstKey = "__first_player";

}  // namespace

void SetPlayer(Preferences& preferences, std::string_view name, std::string_view nameThere) {
  preferences.SetText(playerKey, name);
  preferences.SetText(thereKey, nameThere);
  if (!name.empty() && !preferences.Has(firstKey)) preferences.SetText(firstKey, name);
}

std::string PlayerIn(const Preferences& preferences) { return preferences.GetText(playerKey); }

bool IsPlayerIn(const Preferences& preferences, std::string_view name) {
  return name == PlayerIn(preferences) || name == preferences.GetText(thereKey);
}

std::string OwnKey(const Preferences& preferences, std::string_view key) {
  const std::string player = PlayerIn(preferences);
  const bool isFirst = player.empty() || IsPlayerIn(preferences, preferences.GetText(firstKey));
  return isFirst ? std::string(key) : player + "/" + std::string(key);
}

}  // namespace tidewheel
