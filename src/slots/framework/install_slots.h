#pragma once

#include <string>

namespace tidewheel {

class Container;
class Types;

namespace slots {

// Binds what all slot games share in the game's container, beside the services of the account.
void InstallSlots(Container& game);

// Binds what keeps the results of a slot game, and whether they are played fast: a part of the next.
void InstallResults(Container& scene);

// Binds what plays the results of a slot game in the container of its scene: a part of the next.
void InstallSpinFlow(Container& scene);

// Binds the services of one slot game in the container of its scene, beside shell::InstallGameSession. They
// need an ISlotsGame and an ICommonView there, and use an ICacheModeManager, an IConfirmInfoSetter, an
// ISuperWinRenderer and an IWinBoostRenderer of the title, if it has bound any before.
void InstallSlotsGame(Container& scene);

// Lets scenes name the components of this folder.
void AddSlotsTypes(Types& types);

}  // namespace slots
}  // namespace tidewheel
