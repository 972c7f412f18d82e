#include "cabinet/cabinet_types.h"

#include "cabinet/control/first_in_scenes.h"
#include "cabinet/control/key_debounce.h"
#include "cabinet/control/simulated_control_board.h"
#include "engine/json/record.h"

namespace tidewheel::cabinet {
namespace {

template <class Board>
void WorkBoard(const Json& to) {
  Board* board = FirstInScenes<Board>();
  if (!board) throw std::invalid_argument("this scene has no " + SceneName(typeid(Board)));
  board->Handle(FromJson<Handling>(to));
}

}  // namespace

void AddCabinetTypes(Types& types) {
  types.Add<PelkUsbHid_HardScan, PelkUsbHid_Plugin_ClearShakeDel, SimulatedControlBoard>();
}

std::map<std::string, std::function<void(const Json& to)>> BoardSettings() {
  return {{"control_board", WorkBoard<SimulatedControlBoard>}};
}

}  // namespace tidewheel::cabinet
