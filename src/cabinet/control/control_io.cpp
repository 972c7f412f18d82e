#include "cabinet/control/control_io.h"

#include "cabinet/control/first_in_scenes.h"
#include "cabinet/control/hard_scan.h"

namespace tidewheel::cabinet {

IPelkControlIO* IPelkControlIOSinglton::Get() {
  static Ref<PelkUsbHid_HardScan> board;
  // The found board is kept between calls; while there is none, each call searches again.
  if (!board) board = FirstInScenes<PelkUsbHid_HardScan>();
  return board.Get();
}

}  // namespace tidewheel::cabinet
