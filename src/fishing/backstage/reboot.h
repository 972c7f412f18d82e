#pragma once

#include "cabinet/control/machine_restart.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "fishing/table/language_item.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::fishing {

// Puts all that the game keeps on the disk, and restarts the machine, if the cabinet's settings allow that;
// else only the game begins anew. Throws std::runtime_error when the machine can't be asked, or refuses.
class CabinetRestart : public cabinet::SimulatedRestart {
 public:
  void RebootSystem() override;

  bool MayRestartMachine = false;
  std::string Program = "systemctl";  // is run with the argument "reboot"

 private:
  Injected<shell::ISceneLoader> _scenes;

  BOOST_DESCRIBE_CLASS(CabinetRestart, (cabinet::SimulatedRestart), (MayRestartMachine, Program), (),
                       (_scenes))
};

// Counts down each time it is shown, then asks the scene's cabinet::IMachineRestart. What that refuses is
// logged, and told in place of what is about to come.
class Bs_4Reboot : public Component {
 private:
  void Enabled() override;
  Task<> CountDownAsync();

  void ShowRefusal();

  Ref<Text> Text_RebootCountDown, Text_Words;
  Ref<LanguageItem> LI_NotSaved, LI_NotAllowed;

  BOOST_DESCRIBE_CLASS(Bs_4Reboot, (Component), (), (),
                       (Text_RebootCountDown, Text_Words, LI_NotSaved, LI_NotAllowed))
};

}  // namespace tidewheel::fishing
