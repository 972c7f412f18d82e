/*
 * Decides under which key a player's value lies. SetPlayer stores who plays, and OwnKey looks that
 * up anew at each call, so a key it gave holds until the next SetPlayer.
 */
#include "engine/platform/own_key.h"

#include <fmt/format.h>

namespace tidewheel {
namespace {

constexpr const char *playerKey = "__player", *thereKey = "__player_there";

}  // namespace

void SetPlayer(Preferences& preferences, std::string_view name, std::string_view nameThere) {
  preferences.SetText(playerKey, name);
  preferences.SetText(thereKey, nameThere);
  // Written once: later players and signing out leave it as it is.
  if (!name.empty() && !preferences.Has(firstPlayerKey)) preferences.SetText(firstPlayerKey, name);
}

std::string PlayerIn(const Preferences& preferences) { return preferences.GetText(playerKey); }
std::string PlayerThere(const Preferences& preferences) { return preferences.GetText(thereKey); }

std::string OwnKey(const Preferences& preferences, std::string_view key, std::string_view firstKey) {
  const std::string player = PlayerIn(preferences), there = PlayerThere(preferences),
                    first = preferences.GetText(firstKey);
  // With "ann" as first, "volume" is hers. For "bob", known there as "b2", it is "b2/volume" if
  // that exists, else "bob/volume".
  if (std::string kept = fmt::format("{}/{}", there, key); preferences.Has(kept)) return kept;
  const bool isFirst = player.empty() || player == first || there == first;
  return isFirst ? std::string(key) : fmt::format("{}/{}", player, key);
}

}  // namespace tidewheel
