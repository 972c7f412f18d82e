#include "engine/platform/own_key.h"

namespace tidewheel {
namespace {

constexpr const char *playerKey = "__player", *firstKey = "__first_player";

}  // namespace

void SetPlayer(Preferences& preferences, std::string_view name) {
  preferences.SetText(playerKey, name);
  if (!name.empty() && !preferences.Has(firstKey)) preferences.SetText(firstKey, name);
}

std::string PlayerIn(const Preferences& preferences) { return preferences.GetText(playerKey); }

std::string OwnKey(const Preferences& preferences, std::string_view key) {
  const std::string player = PlayerIn(preferences);
  const bool isFirst = player.empty() || player == preferences.GetText(firstKey);
  return isFirst ? std::string(key) : player + "/" + std::string(key);
}

}  // namespace tidewheel
