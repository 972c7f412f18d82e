#pragma once

#include <string>
#include <string_view>

#include "engine/platform/preferences.h"

// What one player has chosen isn't the next one's on his device.
namespace tidewheel {

// Who plays from now on, by a name that is his alone, on whatever server; empty while nobody has signed in.
// Where that server has sent him, he goes by `nameThere`, too.
void SetPlayer(Preferences& preferences, std::string_view name, std::string_view nameThere = {});
std::string PlayerIn(const Preferences& preferences);
// Whether he goes by this one.
bool IsPlayerIn(const Preferences& preferences, std::string_view name);

// Where his value lies. `key` itself is for the first to sign in: he has what was kept before players had
// theirs. It also serves where nobody signs in, as on a cabinet.
std::string OwnKey(const Preferences& preferences, std::string_view key);

}  // namespace tidewheel
