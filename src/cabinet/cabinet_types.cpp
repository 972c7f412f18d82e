/*
 * Registers the cabinet's components and offers a way to work its simulated boards by name. A
 * command picked from the map finds its board in the scenes at the time of the call, then hands it
 * the decoded JSON.
 */
#include "cabinet/cabinet_types.h"

#include "cabinet/control/first_in_scenes.h"
#include "cabinet/control/key_debounce.h"
#include "cabinet/control/machine_restart.h"
#include "cabinet/control/simulated_control_board.h"
#include "cabinet/io/device_watch.h"
#include "cabinet/io/simulated_coin_board.h"
#include "cabinet/service/coin_board_panels.h"
#include "cabinet/service/control_board_panels.h"
#include "cabinet/service/service_pages.h"
#include "cabinet/service/touch_frame_panels.h"
#include "engine/json/command.h"

namespace tidewheel::cabinet {
namespace {

template <class Board>
void WorkBoard(const Json& to) {
  // Looked up on each call, so a change of scene needs no new map.
  Board* board = FirstInScenes<Board>();
  if (!board) throw std::invalid_argument("this scene has no " + SceneName(typeid(Board)));
  board->Handle(FromCommand<Handling>(to));
}

}  // namespace

// Add takes several types at once; a new cabinet component belongs in one of these lists.
void AddCabinetTypes(Types& types) {
  types.Add<PelkUsbHid_HardScan, PelkUsbHid_Plugin_ClearShakeDel, SimulatedControlBoard, SimulatedRestart>();
  types.Add<ArcadeIO_InfraedRayTalm, ArcadeIO_Vosk, PelkSerial, PelkUsbHid, SimulatedCoinBoard, WndMsgHook>();
  types.Add<ArcadeSinglePlayerTester, InfraedRayTest, PelkMCUEditor, ServicePages, Tester_DatasOverload,
            Tester_PelkUsbHidHardScan, Tester_UsbIO_Vosk, TouchFrameButtons>();
}

std::map<std::string, std::function<void(const Json& to)>> BoardSettings() {
  // Building the map touches no board; a missing one throws only when its entry is called.
  return {{"control_board", WorkBoard<SimulatedControlBoard>}, {"coin_board", WorkBoard<SimulatedCoinBoard>}};
}

}  // namespace tidewheel::cabinet
