#pragma once

#include <boost/describe/class.hpp>
#include <optional>

#include "cabinet/control/control_io.h"

namespace tidewheel::cabinet {

// What somebody at the cabinet does to a simulated board: {"at": 0, "coins": 3}, {"at": 21, "press": "C"}.
struct Handling {
  std::optional<bool> plugged;
  int at = 0;  // a controller, or the operator's panel
  uint32_t coins = 0;
  std::optional<PelkCtrlIO_Key> press, release;
  std::optional<uint32_t> hopper, dispenser;  // how many coins and tickets they hold from now on
  std::optional<double> pace;                 // the seconds that each of these takes from now on: a jam, many
  std::optional<bool> connected;              // of the chained control board with the number `at`
};
BOOST_DESCRIBE_STRUCT(Handling, (), (plugged, at, coins, press, release, hopper, dispenser, pace, connected))

}  // namespace tidewheel::cabinet
