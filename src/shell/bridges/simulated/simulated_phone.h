#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/inject/container.h"
#include "engine/json/json.h"
#include "engine/platform/folder.h"

namespace tidewheel::shell {

// Binds what only a phone has, for all other machines. It needs a Catalog, Preferences and AppFolders there.
// Pictures that the player keeps go to the folder.
void InstallSimulatedPhone(Container& platform, Folder pictures);

// How each of these things is told what to do from now on; what isn't said is as usual:
//
//   "ad"       {"available": true, "capped": ["free_bonus"], "seconds": 2, "ends": "Rewarded"}
//              or "Skipped", "Failed", "Any"
//   "web"      {"seconds": 0.2, "error": "no route"}
//   "sign_in"  {"isInstalled": true, "isGranted": true, "proof": "a user", "error": "", "isIphone": false}
//   "camera"   {"isAllowed": true, "code": "what the QR code says that it sees"}
//   "gallery"  "the picture that the player will choose.png", or {"isAllowed": false}
//   "disk"     {"freeMegabytes": 40}
//   "gallery_permission"  false: he refuses to let the game save pictures
//   "store"    {"starts": true, "seconds": 0.5, "failure": "UserCancelled"}
//   "memory"   "low"
std::map<std::string, std::function<void(const Json& to)>> PhoneSettings(Container& platform);

}  // namespace tidewheel::shell
