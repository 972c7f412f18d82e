#pragma once

#include <string>
#include <string_view>

#include "server/base/casino.h"

// Ways into an account besides its device: an address with its password, or the user of another service. Each
// leads to one account, from any device.
namespace tidewheel::server {

struct Admission {
  PlayerId player = nobody;
  std::string way{};         // the part that leads to him: see OpenOnDevice
  std::string_view fault{};  // why he isn't admitted: a term
};

// Whose account a sign-in opens. A login that nobody has used yet is tied to the account of its device, and
// so it stays; without any, the device itself is the way in. A device that is new gets an account.
//
// On the account's own device, which opens it anyway, a new password takes the place of the one before.
// After ten wrong passwords in a minute the others aren't looked at, unless they come from where the right
// one has been given before: there the same holds, but nobody else can cause it.
Admission Admit(Casino& casino, const Call& call);

}  // namespace tidewheel::server
