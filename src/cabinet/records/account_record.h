#pragma once

#include "slots/legacy/record.h"

namespace tidewheel::cabinet {

// A cabinet's account, as a record that can be watched.
class AccountRecord : public legacy::Record {};

}  // namespace tidewheel::cabinet
