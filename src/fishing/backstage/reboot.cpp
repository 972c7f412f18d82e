/*
 * Saves what the game keeps, then restarts the machine or only the game, after a countdown on a
 * page. The page finds the restart through cabinet::IMachineRestart, and a refusal comes back to
 * it as an exception.
 */
#include "fishing/backstage/reboot.h"

#include "cabinet/control/first_in_scenes.h"
#include "cabinet/records/deferred_writer.h"
#include "engine/platform/process.h"
#include "engine/task/routines.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void CabinetRestart::RebootSystem() {
  cabinet::PersistentDataCoroWriter::SaveAllRequestImm();
  const bool isSaved = Game().BSSetting().Save();
  // This way goes on even if the save failed; only a restart of the whole machine is refused for
  // that.
  if (!MayRestartMachine) {
    SimulatedRestart::RebootSystem();
    return _scenes->Reboot();
  }
  if (!isSaved) throw std::runtime_error("the disk refuses what the seats have, and a restart would lose it");

  constexpr int longestSeconds = 30;
  const ProgramRun run = RunProgramToEnd({Program, "reboot"}, {}, longestSeconds);
  if (!run.hasStarted) throw std::runtime_error("Open Process Token fail");
  if (!run.output) throw std::runtime_error("Adjust Token Privileges fail");
}

void Bs_4Reboot::Enabled() {
  GetRoutines().Start([this] { return CountDownAsync(); }).Forget();
}

Task<> Bs_4Reboot::CountDownAsync() {
  for (int left = 3; left > 0; --left) {
    Text_RebootCountDown->SetText(std::to_string(left));
    co_await Seconds(1);
  }
  try {
    auto* machine = cabinet::FirstInScenes<cabinet::IMachineRestart>();
    if (!machine) throw std::runtime_error("the scene has nothing that restarts the machine");
    machine->RebootSystem();
  } catch (const std::exception&) {
    ShowRefusal();
    // Thrown on after the page has told it, so that the routine still ends with the failure.
    throw;
  }
}

void Bs_4Reboot::ShowRefusal() {
  Text_RebootCountDown->SetText("");
  // Saves once more to find the words: if the disk takes it now, the restart wasn't allowed, else
  // the data isn't saved.
  Text_Words->SetText((Game().BSSetting().Save() ? LI_NotAllowed : LI_NotSaved)->CurrentText());
}

}  // namespace tidewheel::fishing
