#pragma once

#include <string>

#include "server/base/casino.h"

// Who there is, and how the server knows him. Of device ids and keys it keeps only fingerprints.
namespace tidewheel::server {

// Also the house's own players are some. `nobody` when none has this uuid.
bool IsPlayer(Casino& casino, PlayerId id);
std::vector<PlayerId> AllPlayers(Casino& casino);
std::vector<PlayerId> AllListeners(Casino& casino);  // whose games listen now
PlayerId PlayerWithUuid(Casino& casino, const std::string& uuid);
// By an id from outside. Refuses the call when there is none.
Casino& FindPlayer(Casino& casino, const std::string& id);
// Those of people.json: no device is theirs, and features let them act.
bool IsOfTheHouse(const Casino& casino, PlayerId id);

// Begins as player.json, with these members of the profile, of which "id" and "uuid" are needed.
Casino& OpenAccount(Casino& casino, const Json& profile);

// What is shared of a device, or of a login: its "player" is whom it leads to.
std::string DevicePart(const std::string& deviceId);
// `nobody` when the device is new.
PlayerId OwnerOfDevice(Casino& casino, const std::string& deviceId);
// Its owner, who is new if the device is.
Casino& AdmitDevice(Casino& casino, const std::string& deviceId);
// What the caller has signed in by, his device or a login, leads to that player from now on, whose former
// device is told and leads to him no longer. Whoever else has his account on this device keeps it.
void HandOver(Casino& casino, Casino& to);
// Whether another player has his account on the device where the caller is, and can still open it.
bool SharesDevice(Casino& casino, PlayerId other);

// An account is open on one device at a time. When this is another than before, the game there is told, and
// its keys open nothing any more. `way` is the part that has led to him. Gives who was on this device last.
PlayerId OpenOnDevice(Casino& casino, const std::string& deviceId, const std::string& way);
// The event for whoever still shows such a key; or none.
Json FarewellFor(Casino& casino, const std::string& apiKey);

// What nobody can guess: so many random bytes, as hexadecimal digits.
std::string MakeSecret(size_t bytes);

// A key opens one of the doors, until several newer ones have been given to the same player.
enum class Door { api, cable };
std::string GiveKey(Casino& casino, Door door);
PlayerId OwnerOfKey(Casino& casino, Door door, const std::string& key);
// The event that has his game open its line, with a new key.
Json ConnectCable(Casino& casino);
// Does nothing where that listens.
Json SubscribePlayer();

}  // namespace tidewheel::server
