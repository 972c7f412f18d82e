#pragma once

#include "engine/object/object.h"

namespace tidewheel {

// A note that pops up, stays for a while, collapses and is gone. Copies of one below a layout stand side by
// side, each for its own time.
class Notification : public Component {
 private:
  void Created() override { ShowAsync().Forget(); }
  Task<> ShowAsync();

  float seconds = 5;  // until it collapses

  BOOST_DESCRIBE_CLASS(Notification, (Component), (), (), (seconds))
};

}  // namespace tidewheel
