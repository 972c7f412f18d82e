#pragma once

#include "slots/reels/add_once.h"

namespace tidewheel::legacy {

using slots::AddOnce;

}  // namespace tidewheel::legacy
