#pragma once

#include <map>

#include "cabinet/control/hard_scan.h"

namespace tidewheel::cabinet {

// Keeps the bouncing of contacts from the board beside it: a key that changes is watched for a moment, and
// reported only if it has not changed back by then.
class PelkUsbHid_Plugin_ClearShakeDel : public Component {
 private:
  using Key = std::pair<int, PelkUsbHid_HardScan::InputCmd>;  // with its controller
  struct Watch {
    bool first, last;
    double since;
  };
  void Created() override;
  void Destroyed() override;
  void ReportSettled();

  int TimeIgnoreInputMS = 20;

  Ref<PelkUsbHid_HardScan> _board;
  std::map<Key, Watch> _watched;

  BOOST_DESCRIBE_CLASS(PelkUsbHid_Plugin_ClearShakeDel, (Component), (), (), (TimeIgnoreInputMS))
};

}  // namespace tidewheel::cabinet
