#pragma once

#include <string>
#include <string_view>

#include "engine/platform/preferences.h"

// What one player has chosen isn't the next one's on his device.
namespace tidewheel {

// Who plays from now on, by a name that is his alone, on whatever server; empty while nobody has signed in.
// Where that server has sent him on, `nameThere` is his name if he comes there by himself: what is kept by it
// already is his, too.
void SetPlayer(Preferences& preferences, std::string_view name, std::string_view nameThere = {});
std::string PlayerIn(const Preferences& preferences);
std::string PlayerThere(const Preferences& preferences);

// Names who signed in first on this device.
inline constexpr const char* firstPlayerKey = "__first_player";

// Where his value lies. `key` itself is for the first to sign in, or who is named under `firstKey`: he has
// what was kept before players had theirs. It also serves where nobody signs in, as on a cabinet.
std::string OwnKey(const Preferences& preferences, std::string_view key,
                   std::string_view firstKey = firstPlayerKey);

}  // namespace tidewheel
