#pragma once

#include "slots/reels/reel_locker.h"

namespace tidewheel::legacy {

// By the name that the scenes of these machines know it by.
class ReelLocker : public slots::ReelLocker {
  BOOST_DESCRIBE_CLASS(ReelLocker, (slots::ReelLocker), (), (), ())
};

}  // namespace tidewheel::legacy
