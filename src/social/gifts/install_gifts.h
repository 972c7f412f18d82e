#pragma once

namespace tidewheel {
class Container;
class Types;
}  // namespace tidewheel

namespace tidewheel::social {

// Binds the gifts and their windows. Only a scene with a GiftRenderer shows those that are given.
void InstallGifts(Container& game);

void AddGiftTypes(Types& types);

}  // namespace tidewheel::social
