#pragma once

#include "cabinet/control/machine_restart.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::fishing {

// Puts all that the game keeps on the disk, and restarts the machine, if the cabinet's settings allow that;
// else it only says so. Throws std::runtime_error when the machine can't be asked, or refuses.
class CabinetRestart : public cabinet::SimulatedRestart {
 public:
  void RebootSystem() override;

  bool MayRestartMachine = false;
  std::string Program = "systemctl";  // is run with the argument "reboot"

  BOOST_DESCRIBE_CLASS(CabinetRestart, (cabinet::SimulatedRestart), (MayRestartMachine, Program), (), ())
};

// Counts down each time it is shown, then asks the scene's cabinet::IMachineRestart. A failure is logged.
class Bs_4Reboot : public Component {
 private:
  void Enabled() override;
  Task<> CountDownAsync();

  Ref<Text> Text_RebootCountDown;

  BOOST_DESCRIBE_CLASS(Bs_4Reboot, (Component), (), (), (Text_RebootCountDown))
};

}  // namespace tidewheel::fishing
