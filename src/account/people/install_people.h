#pragma once

namespace tidewheel {

class Container;
class Types;

namespace account {

// Binds what the game knows of other players, and the way to their profiles, beside the services of the
// account. The windows need an IStoreWindows, an IFriends, an IClubService and an IUploadedReplays.
void InstallPeople(Container& game);

// Lets scenes name the components of this folder.
void AddPeopleTypes(Types& types);

}  // namespace account
}  // namespace tidewheel
